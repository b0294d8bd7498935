-- The token that this one has replaced, so that its device can be told why it is signed out.
ALTER TABLE session ADD COLUMN replaced_hash BLOB;
