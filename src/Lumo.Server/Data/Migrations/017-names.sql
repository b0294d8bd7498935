-- Letters of other alphabets that look like Latin ones count as these. Who has such a name already keeps it.
UPDATE OR IGNORE account SET name_key = (
  WITH RECURSIVE folded (text, next) AS (
    SELECT name_key, 1
    UNION ALL SELECT replace(text, substr('авеікмнорстухѕјһԁӏαβεικμνορτυχ', next, 1), substr('abeikmhopctyxsjhdlabeikmnoptyx', next, 1)),
      next + 1 FROM folded WHERE next <= 30)
  SELECT text FROM folded ORDER BY next DESC LIMIT 1)
  WHERE name_key GLOB '*[авеікмнорстухѕјһԁӏαβεικμνορτυχ]*';
UPDATE OR IGNORE topic_name SET name_key = (
  WITH RECURSIVE folded (text, next) AS (
    SELECT name_key, 1
    UNION ALL SELECT replace(text, substr('авеікмнорстухѕјһԁӏαβεικμνορτυχ', next, 1), substr('abeikmhopctyxsjhdlabeikmnoptyx', next, 1)),
      next + 1 FROM folded WHERE next <= 30)
  SELECT text FROM folded ORDER BY next DESC LIMIT 1)
  WHERE name_key GLOB '*[авеікмнорстухѕјһԁӏαβεικμνορτυχ]*';
