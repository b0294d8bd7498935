-- Codes are kept for a day, and each new one looks for those that are older.
CREATE INDEX sms_code_sent ON sms_code (sent);
