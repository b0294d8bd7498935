-- Who is in which map. seen: when the person was last connected. room changes with every entry.
CREATE TABLE whereabouts (
  account INTEGER PRIMARY KEY REFERENCES account,
  room INTEGER NOT NULL,
  map INTEGER NOT NULL,
  channel INTEGER NOT NULL,
  x REAL NOT NULL,
  y REAL NOT NULL,
  z REAL NOT NULL,
  turn REAL NOT NULL,
  seen INTEGER NOT NULL
);
