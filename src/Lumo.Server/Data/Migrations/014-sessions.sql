-- The language of the last request: the world socket names none, and may connect first after a restart.
ALTER TABLE session ADD COLUMN language INTEGER;

-- The token that this one has replaced, so that its device can be told why it is signed out.
ALTER TABLE session ADD COLUMN replaced_hash BLOB;
