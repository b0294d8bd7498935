-- home: the address from which the person has last signed in with the phone. What strangers ask and guess elsewhere is
-- counted apart, so that it keeps nobody out.
ALTER TABLE account ADD COLUMN home TEXT;
ALTER TABLE sms_code ADD COLUMN home INTEGER NOT NULL DEFAULT 0;
