-- Stands in the link by which a post is shared.
ALTER TABLE post ADD COLUMN code TEXT;
CREATE UNIQUE INDEX post_code ON post (code);
