-- The SHA-256 of the content, which is also the name of its file. Files from before it lie under the hash of their key.
ALTER TABLE object ADD COLUMN digest TEXT;
