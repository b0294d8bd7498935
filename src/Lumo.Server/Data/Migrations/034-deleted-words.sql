-- The words of a post go when it is deleted. Those of posts that were deleted before go now.
UPDATE post SET word = '', stickers = '' WHERE status = 0;
