-- Of each kind of notice, the last one that an account was told of, and the last one that it has seen in the list.
-- kind: the type of the notices; 5 friend requests, 6 official notices, 7 those for collectors.
CREATE TABLE notice_mark (
  account INTEGER NOT NULL REFERENCES account,
  kind INTEGER NOT NULL,
  told INTEGER NOT NULL,
  seen INTEGER NOT NULL,
  PRIMARY KEY (account, kind)
) WITHOUT ROWID;
INSERT INTO notice_mark
  SELECT account, type, max(id), max(id) FROM notice WHERE delivered = 1 GROUP BY account, type;
INSERT INTO notice_mark
  SELECT target, 5, max(id), max(id) FROM friend_request WHERE delivered = 1 GROUP BY target;
INSERT INTO notice_mark SELECT account, 6, last, last FROM official_seen;
DROP TABLE official_seen;

-- One that was taken back stays, so that who does the same again is not told of again.
DROP INDEX notice_fresh;
ALTER TABLE notice DROP COLUMN delivered;
ALTER TABLE notice ADD COLUMN taken_back INTEGER NOT NULL DEFAULT 0;
CREATE INDEX notice_kind ON notice (account, type, id);

-- The number of a request must never come back, or the mark of its kind would hide the new one.
CREATE TABLE request (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  account INTEGER NOT NULL REFERENCES account,
  target INTEGER NOT NULL REFERENCES account,
  status INTEGER NOT NULL DEFAULT 1,
  at INTEGER NOT NULL,
  settled INTEGER
);
INSERT INTO request SELECT id, account, target, status, at, settled FROM friend_request;
DROP TABLE friend_request;
ALTER TABLE request RENAME TO friend_request;
CREATE INDEX friend_request_pair ON friend_request (target, account);
CREATE INDEX friend_request_account ON friend_request (account);
