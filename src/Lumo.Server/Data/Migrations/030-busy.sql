-- Indexes for those of whom there are hundreds of thousands of rows, since everybody else who writes waits meanwhile.
DROP INDEX notice_actor;
CREATE INDEX notice_actor ON notice (actor, post);
DROP INDEX comment_account;
CREATE INDEX comment_account ON comment (account, post);
-- Those of residents, who have the lower numbers.
CREATE INDEX comment_resident ON comment (post) WHERE account < 100001 AND parent IS NULL;
CREATE INDEX storage_key_account ON storage_key (account);

-- From now on they only hold the last days and minutes.
DELETE FROM deed;
DELETE FROM post_view;
