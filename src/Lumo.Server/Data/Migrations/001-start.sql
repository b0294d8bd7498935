-- Times are Unix milliseconds. A column that ends in _key holds a text folded for comparison.
-- A script that has been released never changes: add the next one.

CREATE TABLE account (
  id INTEGER PRIMARY KEY,
  uid TEXT NOT NULL UNIQUE, -- public, and the code with which this person invites others
  phone TEXT UNIQUE,
  role INTEGER NOT NULL DEFAULT 0,
  name TEXT NOT NULL DEFAULT '',
  name_key TEXT UNIQUE,
  gender INTEGER NOT NULL DEFAULT 0,
  birthday TEXT NOT NULL DEFAULT '',
  intro TEXT NOT NULL DEFAULT '',
  email TEXT NOT NULL DEFAULT '',
  area TEXT NOT NULL DEFAULT '',
  avatar TEXT NOT NULL DEFAULT '',
  cover TEXT NOT NULL DEFAULT '',
  current_body INTEGER,
  body_slots INTEGER NOT NULL,
  outfit_slots INTEGER NOT NULL,
  rename_cards INTEGER NOT NULL DEFAULT 0 CHECK (rename_cards >= 0),
  renamed_at INTEGER,
  invited_by INTEGER REFERENCES account,
  created INTEGER NOT NULL,
  updated INTEGER NOT NULL,
  deactivated INTEGER,
  erased INTEGER
);
CREATE TABLE identity (
  type TEXT NOT NULL,
  uid TEXT NOT NULL,
  name TEXT NOT NULL,
  account INTEGER REFERENCES account,
  PRIMARY KEY (type, uid)
);
CREATE TABLE session (
  account INTEGER PRIMARY KEY REFERENCES account,
  token_hash BLOB NOT NULL UNIQUE,
  created INTEGER NOT NULL,
  used INTEGER NOT NULL
);
CREATE TABLE sms_code (
  id INTEGER PRIMARY KEY,
  phone TEXT NOT NULL,
  code_hash BLOB NOT NULL,
  sent INTEGER NOT NULL,
  expires INTEGER NOT NULL,
  tries_left INTEGER NOT NULL
);
CREATE INDEX sms_code_phone ON sms_code (phone);
CREATE TABLE push_token (
  account INTEGER PRIMARY KEY REFERENCES account,
  token TEXT NOT NULL
);
CREATE TABLE device_report (
  account INTEGER NOT NULL REFERENCES account,
  day INTEGER NOT NULL,
  details TEXT NOT NULL,
  PRIMARY KEY (account, day)
);
CREATE TABLE deactivation (
  id INTEGER PRIMARY KEY,
  account INTEGER NOT NULL REFERENCES account,
  message TEXT NOT NULL,
  contact TEXT NOT NULL,
  at INTEGER NOT NULL
);
CREATE TABLE feedback (
  id INTEGER PRIMARY KEY,
  account INTEGER NOT NULL REFERENCES account,
  description TEXT NOT NULL,
  occurred INTEGER NOT NULL,
  contact TEXT NOT NULL,
  label TEXT NOT NULL,
  screenshots TEXT NOT NULL,
  device TEXT NOT NULL,
  at INTEGER NOT NULL
);
CREATE TABLE report (
  id INTEGER PRIMARY KEY,
  account INTEGER NOT NULL REFERENCES account,
  type INTEGER NOT NULL,
  source INTEGER NOT NULL,
  accused INTEGER NOT NULL,
  description TEXT NOT NULL,
  label TEXT NOT NULL,
  screenshots TEXT NOT NULL,
  at INTEGER NOT NULL
);

CREATE TABLE body (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  account INTEGER NOT NULL REFERENCES account,
  body_type INTEGER NOT NULL,
  style INTEGER NOT NULL,
  config TEXT,
  thumbnail TEXT NOT NULL,
  created INTEGER NOT NULL,
  updated INTEGER NOT NULL
);
CREATE INDEX body_account ON body (account);
CREATE TABLE owned_asset (
  account INTEGER NOT NULL REFERENCES account,
  item INTEGER NOT NULL,
  source TEXT NOT NULL,
  at INTEGER NOT NULL,
  PRIMARY KEY (account, item)
) WITHOUT ROWID;

CREATE TABLE follow (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  account INTEGER NOT NULL REFERENCES account,
  target INTEGER NOT NULL REFERENCES account,
  at INTEGER NOT NULL,
  UNIQUE (account, target)
);
CREATE INDEX follow_target ON follow (target);
CREATE TABLE block (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  account INTEGER NOT NULL REFERENCES account,
  target INTEGER NOT NULL REFERENCES account,
  at INTEGER NOT NULL,
  UNIQUE (account, target)
);
CREATE TABLE friendship (
  low INTEGER NOT NULL REFERENCES account,
  high INTEGER NOT NULL REFERENCES account,
  level INTEGER NOT NULL DEFAULT 1,
  score INTEGER NOT NULL DEFAULT 0,
  day INTEGER NOT NULL DEFAULT 0,
  day_score INTEGER NOT NULL DEFAULT 0,
  at INTEGER NOT NULL,
  PRIMARY KEY (low, high),
  CHECK (low < high)
) WITHOUT ROWID;
CREATE INDEX friendship_high ON friendship (high);
-- status: 1 open, 2 accepted, 3 closed otherwise, 4 rejected
CREATE TABLE friend_request (
  id INTEGER PRIMARY KEY,
  account INTEGER NOT NULL REFERENCES account,
  target INTEGER NOT NULL REFERENCES account,
  status INTEGER NOT NULL DEFAULT 1,
  at INTEGER NOT NULL,
  settled INTEGER
);
CREATE INDEX friend_request_pair ON friend_request (target, account);

-- visible: 0 everybody, 1 mutual followers, 2 the author. status: 1 listed, 2 the author only, 0 and 3 nobody.
CREATE TABLE post (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  account INTEGER NOT NULL REFERENCES account,
  type INTEGER NOT NULL,
  word TEXT NOT NULL DEFAULT '',
  stream TEXT NOT NULL,
  thumbnail TEXT NOT NULL DEFAULT '',
  visible INTEGER NOT NULL DEFAULT 0,
  status INTEGER NOT NULL DEFAULT 1,
  view_count INTEGER NOT NULL DEFAULT 0,
  star_count INTEGER NOT NULL DEFAULT 0,
  comment_count INTEGER NOT NULL DEFAULT 0,
  share_count INTEGER NOT NULL DEFAULT 0,
  created INTEGER NOT NULL,
  updated INTEGER NOT NULL
);
CREATE INDEX post_account ON post (account, status);
CREATE TABLE post_like (
  account INTEGER NOT NULL REFERENCES account,
  post INTEGER NOT NULL REFERENCES post ON DELETE CASCADE,
  PRIMARY KEY (account, post)
) WITHOUT ROWID;
CREATE TABLE post_mute (
  account INTEGER NOT NULL REFERENCES account,
  post INTEGER NOT NULL REFERENCES post ON DELETE CASCADE,
  PRIMARY KEY (account, post)
) WITHOUT ROWID;
-- round: the version of the recommended feed in which the post was last served. seen: the client has really shown it.
CREATE TABLE post_seen (
  account INTEGER NOT NULL REFERENCES account,
  post INTEGER NOT NULL REFERENCES post ON DELETE CASCADE,
  round TEXT NOT NULL DEFAULT '',
  seen INTEGER NOT NULL DEFAULT 0,
  PRIMARY KEY (account, post)
) WITHOUT ROWID;
CREATE TABLE feed_round (
  account INTEGER PRIMARY KEY REFERENCES account,
  number INTEGER NOT NULL
);

CREATE TABLE wallet (
  account INTEGER NOT NULL REFERENCES account,
  currency INTEGER NOT NULL,
  amount INTEGER NOT NULL CHECK (amount >= 0),
  PRIMARY KEY (account, currency)
) WITHOUT ROWID;
CREATE TABLE ledger (
  id INTEGER PRIMARY KEY,
  account INTEGER NOT NULL REFERENCES account,
  currency INTEGER NOT NULL,
  change INTEGER NOT NULL,
  balance INTEGER NOT NULL,
  reason TEXT NOT NULL,
  ref TEXT,
  at INTEGER NOT NULL,
  UNIQUE (account, reason, ref, currency)
);

CREATE TABLE object (
  bucket TEXT NOT NULL,
  key TEXT NOT NULL,
  size INTEGER NOT NULL,
  type TEXT NOT NULL,
  account INTEGER NOT NULL REFERENCES account,
  at INTEGER NOT NULL,
  PRIMARY KEY (bucket, key)
);
CREATE TABLE upload (
  id TEXT PRIMARY KEY,
  bucket TEXT NOT NULL,
  key TEXT NOT NULL,
  account INTEGER NOT NULL REFERENCES account,
  started INTEGER NOT NULL
);
CREATE TABLE storage_key (
  id TEXT PRIMARY KEY,
  secret_hash BLOB NOT NULL,
  token_hash BLOB NOT NULL,
  account INTEGER NOT NULL REFERENCES account,
  expires INTEGER NOT NULL
);
