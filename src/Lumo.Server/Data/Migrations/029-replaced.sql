-- Who was signed out by another device is told so, and anybody can ask with any token.
CREATE INDEX session_replaced ON session (replaced_hash);
