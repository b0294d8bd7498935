-- Counts follow their rows, also when rows go with an account or a comment.
CREATE TRIGGER post_liked AFTER INSERT ON post_like
  BEGIN UPDATE post SET star_count = star_count + 1 WHERE id = new.post; END;
CREATE TRIGGER post_unliked AFTER DELETE ON post_like
  BEGIN UPDATE post SET star_count = star_count - 1 WHERE id = old.post; END;
CREATE TRIGGER comment_liked AFTER INSERT ON comment_like
  BEGIN UPDATE comment SET star_count = star_count + 1 WHERE id = new.comment; END;
CREATE TRIGGER comment_unliked AFTER DELETE ON comment_like
  BEGIN UPDATE comment SET star_count = star_count - 1 WHERE id = old.comment; END;
CREATE TRIGGER commented AFTER INSERT ON comment
  BEGIN UPDATE post SET comment_count = comment_count + 1 WHERE id = new.post; END;
CREATE TRIGGER uncommented AFTER DELETE ON comment
  BEGIN UPDATE post SET comment_count = comment_count - 1 WHERE id = old.post; END;

-- type: 1 follow, 2 like, 3 comment, 4 mention. The post and the comment that it is about may be gone since.
CREATE TABLE notice (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  account INTEGER NOT NULL REFERENCES account,
  type INTEGER NOT NULL,
  actor INTEGER NOT NULL REFERENCES account,
  post INTEGER NOT NULL DEFAULT 0,
  comment INTEGER NOT NULL DEFAULT 0,
  delivered INTEGER NOT NULL DEFAULT 0,
  created INTEGER NOT NULL,
  UNIQUE (account, type, actor, post, comment)
);
CREATE INDEX notice_fresh ON notice (account) WHERE delivered = 0;
CREATE INDEX notice_actor ON notice (actor);
ALTER TABLE friend_request ADD COLUMN delivered INTEGER NOT NULL DEFAULT 0;
CREATE INDEX friend_request_account ON friend_request (account);

-- The official notices of the catalogue that have appeared, and the last one of which an account was told.
CREATE TABLE official (
  id INTEGER PRIMARY KEY,
  published INTEGER NOT NULL
);
CREATE TABLE official_seen (
  account INTEGER PRIMARY KEY REFERENCES account,
  last INTEGER NOT NULL
);
