-- The tables of a new "presets.db". The program reads columns by position: see LibraryTables.cpp.
CREATE TABLE presets(hash TEXT, name TEXT, author TEXT, liked TEXT, version NUM, custom TEXT);
CREATE TABLE packs(name TEXT, teaser TEXT, image_hash TEXT);
CREATE TABLE pack_positions(preset TEXT, pack TEXT, position INT);
CREATE TABLE queue(command TEXT, table_name TEXT, row_key TEXT, row_subkey TEXT, column TEXT, value TEXT, state NUM);
CREATE TABLE files1(kind TEXT, path TEXT, downloaded TEXT);

-- The sounds that the program makes itself. The build adds a row for each sound file that it packs.
INSERT INTO files1 VALUES
  ('noise', '1 NOISE/1 Basic/0 Off 0.generated', 1),
  ('noise', '1 NOISE/1 Basic/1 White Noise 110.generated', 1),
  ('reverb', '01 HALL/00 Standard/00 Off 0.generated', 1),
  ('reverb', '01 HALL/00 Standard/00 Standard Hall 1 0.generated', 1);

-- A new state. Its hash is fixed, whatever its document holds.
INSERT INTO presets VALUES ('d2c454b00ad3c16bb6608238ae7d0dc9', 'Init', 'Tolvane', 0, 75, '');
