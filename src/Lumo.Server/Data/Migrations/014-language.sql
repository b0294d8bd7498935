-- The language of the last request: the world socket names none, and may connect first after a restart.
ALTER TABLE session ADD COLUMN language INTEGER;
