# Packs the factory library: cmake -D SQLITE=program -D FACTORY=folder -D OUTPUT=archive -P pack-library.cmake
# It runs in the folder that becomes the archive, where it finds the sounds.
cmake_minimum_required(VERSION 3.22)
set(here ${CMAKE_CURRENT_BINARY_DIR})

file(GLOB outdated ${here}/? ${here}/presets.*)
file(REMOVE_RECURSE ${OUTPUT} ${outdated})
file(COPY ${FACTORY}/store/ DESTINATION ${here})

set(sql "BEGIN;\n.read '${FACTORY}/tables.sql'\n.read '${FACTORY}/presets.sql'\n")
set(kinds noise reverb)
set(folders files files_reverb)
foreach(kind folder IN ZIP_LISTS kinds folders)
  file(GLOB_RECURSE paths RELATIVE ${here}/${folder} ${here}/${folder}/*)
  foreach(path ${paths})
    string(REPLACE "'" "''" path "${path}")
    string(APPEND sql "INSERT INTO files1 VALUES ('${kind}', '${path}', 1);\n")
  endforeach()
endforeach()
file(WRITE ${here}/presets.sql "${sql}COMMIT;\n")
execute_process(COMMAND ${SQLITE} -bail -init /dev/null presets.db INPUT_FILE presets.sql COMMAND_ERROR_IS_FATAL ANY)
file(REMOVE ${here}/presets.sql)

file(GLOB_RECURSE entries RELATIVE ${here} ${here}/*)
file(ARCHIVE_CREATE OUTPUT ${OUTPUT} PATHS ${entries} FORMAT zip MTIME "2020-01-01 00:00:00")
