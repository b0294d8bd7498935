-- Signs that nobody sees do not make another name, and all blanks are one. These two are in names that people have.
UPDATE OR IGNORE account SET name_key = replace(replace(name_key, char(0xFE0F), ''), char(0x3000), ' ')
  WHERE (instr(name_key, char(0xFE0F)) OR instr(name_key, char(0x3000))) AND trim(name_key, char(0xFE0F)) <> '';
UPDATE OR IGNORE topic_name SET name_key = replace(replace(name_key, char(0xFE0F), ''), char(0x3000), ' ')
  WHERE (instr(name_key, char(0xFE0F)) OR instr(name_key, char(0x3000))) AND trim(name_key, char(0xFE0F)) <> '';
