-- The rounds of the recommended feed live in memory: what stays is which posts the client has really shown.
DELETE FROM post_seen WHERE seen = 0;
ALTER TABLE post_seen DROP COLUMN round;
ALTER TABLE post_seen DROP COLUMN seen;
DROP TABLE feed_round;
-- The order of the recommended feed. A like is worth a quarter of an hour, so that good posts stay in front for some days.
CREATE INDEX post_best ON post (created + min(star_count, 600) * 900000);
CREATE INDEX post_author ON post (account);
-- How many posts that everybody may see are about a topic. It follows the posts.
ALTER TABLE topic ADD COLUMN uses INTEGER NOT NULL DEFAULT 0;
UPDATE topic SET uses =
  (SELECT count(*) FROM post_topic JOIN post ON post.id = post AND status = 1 AND visible = 0 WHERE topic = topic.id);
CREATE INDEX topic_uses ON topic (uses DESC);
CREATE TRIGGER topic_used AFTER INSERT ON post_topic
  BEGIN UPDATE topic SET uses = uses + 1
    WHERE id = new.topic AND EXISTS (SELECT 1 FROM post WHERE id = new.post AND status = 1 AND visible = 0); END;
CREATE TRIGGER post_shown AFTER UPDATE OF status, visible ON post
  WHEN (new.status = 1 AND new.visible = 0) <> (old.status = 1 AND old.visible = 0)
  BEGIN UPDATE topic SET uses = uses + iif(new.status = 1 AND new.visible = 0, 1, -1)
    WHERE id IN (SELECT topic FROM post_topic WHERE post = new.id); END;
CREATE TRIGGER post_erased BEFORE DELETE ON post WHEN old.status = 1 AND old.visible = 0
  BEGIN UPDATE topic SET uses = uses - 1 WHERE id IN (SELECT topic FROM post_topic WHERE post = old.id); END;
