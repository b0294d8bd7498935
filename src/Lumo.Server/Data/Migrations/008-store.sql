CREATE TABLE gacha_order (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  account INTEGER NOT NULL UNIQUE REFERENCES account,
  at INTEGER NOT NULL
);
CREATE TABLE gacha_count (
  account INTEGER NOT NULL REFERENCES account,
  pool INTEGER NOT NULL,
  draws INTEGER NOT NULL,
  PRIMARY KEY (account, pool)
) WITHOUT ROWID;

-- state: 0 open, 1 paid and delivered in one step, 2 failed. gift: what was delivered.
CREATE TABLE cash_order (
  id INTEGER PRIMARY KEY,
  account INTEGER NOT NULL REFERENCES account,
  channel INTEGER NOT NULL,
  product TEXT NOT NULL,
  token_hash BLOB NOT NULL UNIQUE,
  state INTEGER NOT NULL,
  gift TEXT,
  settled INTEGER NOT NULL,
  shown INTEGER NOT NULL
);
CREATE INDEX cash_order_account ON cash_order (account, state, shown);
CREATE TABLE card (
  account INTEGER PRIMARY KEY REFERENCES account,
  until INTEGER NOT NULL
);

-- Progress belongs to its day and counts no more on the next one.
CREATE TABLE mission (
  account INTEGER NOT NULL REFERENCES account,
  mission INTEGER NOT NULL,
  day INTEGER NOT NULL,
  progress INTEGER NOT NULL,
  claimed INTEGER NOT NULL,
  PRIMARY KEY (account, mission)
) WITHOUT ROWID;
CREATE TABLE calendar (
  account INTEGER PRIMARY KEY REFERENCES account,
  month INTEGER NOT NULL,
  claimed INTEGER NOT NULL,
  last_day INTEGER NOT NULL
);
