-- seed: the number of a post of the start data. A text that ends in _zh is the same in Chinese: residents speak both.
ALTER TABLE post ADD COLUMN seed INTEGER;
ALTER TABLE post ADD COLUMN word_zh TEXT;
ALTER TABLE post ADD COLUMN stickers TEXT NOT NULL DEFAULT '';
ALTER TABLE post ADD COLUMN shoot_type TEXT NOT NULL DEFAULT '';
ALTER TABLE post ADD COLUMN full_count INTEGER NOT NULL DEFAULT 0;
CREATE UNIQUE INDEX post_seed ON post (seed);
-- The minute of an account's last view; further ones in it do not count.
CREATE TABLE post_view (
  account INTEGER NOT NULL REFERENCES account,
  post INTEGER NOT NULL REFERENCES post ON DELETE CASCADE,
  minute INTEGER NOT NULL,
  PRIMARY KEY (account, post)
) WITHOUT ROWID;

-- parent: the comment on the post under which a reply stands. answered: whom a reply to a reply answers.
CREATE TABLE comment (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  post INTEGER NOT NULL REFERENCES post ON DELETE CASCADE,
  type INTEGER NOT NULL,
  parent INTEGER REFERENCES comment ON DELETE CASCADE,
  answered INTEGER REFERENCES account,
  account INTEGER NOT NULL REFERENCES account,
  content TEXT NOT NULL,
  content_zh TEXT,
  star_count INTEGER NOT NULL DEFAULT 0,
  created INTEGER NOT NULL
);
CREATE INDEX comment_post ON comment (post, parent);
CREATE INDEX comment_parent ON comment (parent);
CREATE INDEX comment_account ON comment (account);
CREATE TABLE comment_like (
  account INTEGER NOT NULL REFERENCES account,
  comment INTEGER NOT NULL REFERENCES comment ON DELETE CASCADE,
  PRIMARY KEY (account, comment)
) WITHOUT ROWID;
CREATE INDEX comment_like_comment ON comment_like (comment);

CREATE TABLE topic (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  text TEXT NOT NULL,
  text_zh TEXT
);
CREATE TABLE topic_name (
  name_key TEXT PRIMARY KEY,
  topic INTEGER NOT NULL REFERENCES topic
) WITHOUT ROWID;
CREATE TABLE post_topic (
  topic INTEGER NOT NULL REFERENCES topic,
  post INTEGER NOT NULL REFERENCES post ON DELETE CASCADE,
  PRIMARY KEY (topic, post)
) WITHOUT ROWID;
CREATE INDEX post_topic_post ON post_topic (post);

CREATE INDEX block_target ON block (target);
CREATE INDEX account_asleep ON account (deactivated) WHERE deactivated IS NOT NULL;
