-- The day on which a sleeping account was first found to be due for erasure.
ALTER TABLE account ADD COLUMN overdue INTEGER;
