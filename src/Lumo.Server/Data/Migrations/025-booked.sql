-- The last request of each account to each path that cost or brought something, with its answer.
CREATE TABLE booked (
  account INTEGER NOT NULL REFERENCES account,
  path TEXT NOT NULL,
  number TEXT NOT NULL,
  answer TEXT NOT NULL,
  PRIMARY KEY (account, path)
) WITHOUT ROWID;
