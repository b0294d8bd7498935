-- held: how many unseen notices of the kind the account's client counts; held_before: how many before its last question.
ALTER TABLE notice_mark ADD COLUMN held INTEGER NOT NULL DEFAULT 0;
ALTER TABLE notice_mark ADD COLUMN held_before INTEGER NOT NULL DEFAULT 0;
UPDATE notice_mark AS m SET question = NULL, held = CASE kind
  WHEN 5 THEN (SELECT count(*) FROM friend_request WHERE target = m.account AND id > seen AND id <= told)
  WHEN 6 THEN (SELECT count(*) FROM official WHERE id > seen AND id <= told)
  WHEN 7 THEN told > seen
  ELSE (SELECT count(*) FROM notice WHERE account = m.account AND type = kind AND id > seen AND id <= told)
END;
ALTER TABLE notice_mark DROP COLUMN told;
ALTER TABLE notice_mark DROP COLUMN told_before;
