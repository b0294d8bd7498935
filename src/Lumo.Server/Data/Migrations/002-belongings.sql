CREATE TABLE outfit (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  account INTEGER NOT NULL REFERENCES account,
  name TEXT NOT NULL,
  body_type INTEGER NOT NULL,
  thumbnail TEXT NOT NULL,
  config TEXT NOT NULL,
  created INTEGER NOT NULL
);
CREATE INDEX outfit_account ON outfit (account);
CREATE TABLE owned_action (
  account INTEGER NOT NULL REFERENCES account,
  item INTEGER NOT NULL,
  source TEXT NOT NULL,
  at INTEGER NOT NULL,
  PRIMARY KEY (account, item)
) WITHOUT ROWID;
CREATE TABLE combination (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  account INTEGER NOT NULL REFERENCES account,
  name TEXT NOT NULL,
  data TEXT NOT NULL,
  created INTEGER NOT NULL
);
CREATE INDEX combination_account ON combination (account);
