-- What the last draw of the order has brought, as it was answered.
ALTER TABLE gacha_order ADD COLUMN prizes TEXT NOT NULL DEFAULT '[]';
