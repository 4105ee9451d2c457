export interface LinkPreview {
  /** As the page writes it, with references such as "&amp;". What is no page has none. */
  readonly titleHtml?: string;
}

export interface Previews {
  /** Of the first link in a text. Fails without a link, and when its page can't be read. */
  getLinkPreview(text: string): Promise<LinkPreview>;
}
