-- When somebody was last in a shooting room with others.
ALTER TABLE account ADD COLUMN shot_with_others INTEGER;
