-- The last days on which the server was at work, in the order in which they came: days since 0001-01-01.
CREATE TABLE work_day (
  number INTEGER PRIMARY KEY,
  day INTEGER NOT NULL UNIQUE
);
INSERT INTO work_day (day) SELECT max(used) / 86400000 + 719162 FROM session HAVING max(used) IS NOT NULL;
ALTER TABLE account DROP COLUMN overdue;
