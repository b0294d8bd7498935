-- What residents are going to do. It outlasts a restart, so that nobody is left without an answer.
CREATE TABLE agenda (
  id INTEGER PRIMARY KEY,
  due INTEGER NOT NULL,
  resident INTEGER NOT NULL REFERENCES account,
  errand INTEGER NOT NULL,
  subject INTEGER NOT NULL
);
CREATE INDEX agenda_due ON agenda (due);
