-- How much of the disk somebody's uploads take. It follows the files, of which the smallest takes its place as well.
ALTER TABLE account ADD COLUMN stored INTEGER NOT NULL DEFAULT 0;
UPDATE account SET stored = total
  FROM (SELECT account AS owner, sum(max(size, 16384)) AS total FROM object GROUP BY account) WHERE id = owner;
CREATE TRIGGER object_stored AFTER INSERT ON object
  BEGIN UPDATE account SET stored = stored + max(new.size, 16384) WHERE id = new.account; END;
CREATE TRIGGER object_replaced AFTER UPDATE OF size ON object
  BEGIN UPDATE account SET stored = stored + max(new.size, 16384) - max(old.size, 16384) WHERE id = new.account; END;
CREATE TRIGGER object_removed AFTER DELETE ON object
  BEGIN UPDATE account SET stored = stored - max(old.size, 16384) WHERE id = old.account; END;

DROP INDEX object_loose;
CREATE INDEX object_loose ON object (at) WHERE named = 0;
CREATE INDEX object_digest ON object (digest);

-- An upload in parts is a file beside the others that come in.
DROP TABLE upload;
