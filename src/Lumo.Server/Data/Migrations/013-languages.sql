-- In which the user reads, as the last request has told; none before the first.
ALTER TABLE session ADD COLUMN language TEXT;
