-- The first local day without the card, in place of the moment at which it ends. A day that has begun counts whole.
ALTER TABLE card RENAME COLUMN until TO ends;
UPDATE card SET ends = ends / 86400000 + 719163;
