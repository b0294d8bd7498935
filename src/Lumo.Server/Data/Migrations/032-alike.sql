-- More signs that look like others count as these, and so do the letters and digits for formulas. Who has such a name already
-- keeps it.
CREATE TEMP TABLE alike (number INTEGER PRIMARY KEY, sign TEXT, taken_for TEXT);
WITH RECURSIVE list (place) AS (SELECT 1 UNION ALL SELECT place + 1 FROM list WHERE place < 63)
  INSERT INTO alike (sign, taken_for) SELECT
    substr('ηζµγπёđϲϳԛԝүօսհոᴄᴏꜱᴠᴡᴢⅰⅴⅹⅼⅽⅾⅿꓮꓐꓚꓓꓰꓝꓖꓧꓲꓙꓗꓡꓟꓠꓳꓑꓣꓢꓔꓴꓦꓪꓫꓬꓜ’‘ʼ･‐‑‒–—', place, 1),
    substr('hzmгпëðcjqwyouhncosvwzivxlcdmabcdefghijklmnoprstuvwxyz''''''·-----', place, 1) FROM list;
WITH RECURSIVE list (place) AS (SELECT 0 UNION ALL SELECT place + 1 FROM list WHERE place < 1023)
  INSERT INTO alike (sign, taken_for) SELECT char(0x1D400 + place), char(iif(place < 676, 97 + place % 26, 48 + (place - 974) % 10))
    FROM list WHERE place < 676 OR place >= 974;
UPDATE OR IGNORE account SET name_key = (
  WITH RECURSIVE folded (text, next) AS (
    SELECT name_key, 1 UNION ALL SELECT replace(text, sign, taken_for), next + 1 FROM folded JOIN alike ON number = next)
  SELECT text FROM folded ORDER BY next DESC LIMIT 1)
  WHERE EXISTS (SELECT 1 FROM alike WHERE instr(name_key, sign));
UPDATE OR IGNORE topic_name SET name_key = (
  WITH RECURSIVE folded (text, next) AS (
    SELECT name_key, 1 UNION ALL SELECT replace(text, sign, taken_for), next + 1 FROM folded JOIN alike ON number = next)
  SELECT text FROM folded ORDER BY next DESC LIMIT 1)
  WHERE EXISTS (SELECT 1 FROM alike WHERE instr(name_key, sign));
DROP TABLE alike;
