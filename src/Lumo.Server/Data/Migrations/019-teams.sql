-- Friends who want to shoot together. Who came first leads.
CREATE TABLE team_member (
  number INTEGER PRIMARY KEY AUTOINCREMENT,
  team INTEGER NOT NULL,
  account INTEGER NOT NULL UNIQUE REFERENCES account
);
CREATE INDEX team_members ON team_member (team);

-- At most one waits for somebody's answer.
CREATE TABLE team_invitation (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  account INTEGER NOT NULL UNIQUE REFERENCES account,
  sender INTEGER NOT NULL REFERENCES account,
  team INTEGER NOT NULL,
  until INTEGER NOT NULL
);
