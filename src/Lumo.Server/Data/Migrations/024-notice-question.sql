-- The question that was answered with what was told last, and what had been told before it.
ALTER TABLE notice_mark ADD COLUMN question TEXT;
ALTER TABLE notice_mark ADD COLUMN told_before INTEGER NOT NULL DEFAULT 0;
