-- What somebody did last on which day: taking it back and doing it again is the same deed.
CREATE TABLE deed (
  account INTEGER NOT NULL REFERENCES account,
  kind INTEGER NOT NULL,
  subject INTEGER NOT NULL,
  day INTEGER NOT NULL,
  PRIMARY KEY (account, kind, subject)
) WITHOUT ROWID;
