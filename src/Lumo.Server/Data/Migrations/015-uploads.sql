-- named: a record has named the upload. One that none names within some days is removed.
ALTER TABLE object ADD COLUMN named INTEGER NOT NULL DEFAULT 0;
UPDATE object SET named = 1;
CREATE INDEX object_loose ON object (account) WHERE named = 0;
