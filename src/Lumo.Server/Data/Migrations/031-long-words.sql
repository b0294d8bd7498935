-- The text of a post can fill ten pages, which are all read to get to what stands behind it. So it stands last.
ALTER TABLE post ADD COLUMN text TEXT NOT NULL DEFAULT '';
UPDATE post SET text = word;
ALTER TABLE post DROP COLUMN word;
ALTER TABLE post RENAME COLUMN text TO word;
