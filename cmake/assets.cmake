# Packs assets/ into the plug-in. The tool for it runs while building, so it is compiled for this machine
# also when the plug-in is built for another one.
find_program(BUILD_MACHINE_CXX NAMES c++ g++ clang++ REQUIRED)
set(generated ${PROJECT_BINARY_DIR}/generated/resources)
file(MAKE_DIRECTORY ${generated})

# The factory library becomes one more of these files. Commands that make sounds for it write them into the
# folder `library`, and their outputs belong into `factory`.
find_program(SQLITE_PROGRAM sqlite3 REQUIRED)
set(library ${PROJECT_BINARY_DIR}/generated/library)
file(MAKE_DIRECTORY ${library})
file(GLOB_RECURSE factory CONFIGURE_DEPENDS factory/*)
add_custom_command(
  OUTPUT ${generated}/presets.zip
  COMMAND ${CMAKE_COMMAND} -D SQLITE=${SQLITE_PROGRAM} -D FACTORY=${PROJECT_SOURCE_DIR}/factory -D OUTPUT=${generated}/presets.zip
    -P ${PROJECT_SOURCE_DIR}/cmake/pack-library.cmake
  WORKING_DIRECTORY ${library}
  DEPENDS ${factory} cmake/pack-library.cmake)

file(GLOB_RECURSE assets CONFIGURE_DEPENDS assets/*)
add_custom_command(
  OUTPUT ${generated}/EmbeddedFiles.bin
  BYPRODUCTS ${generated}/EmbeddedFiles.h ${generated}/EmbeddedFiles.inc
  COMMAND ${BUILD_MACHINE_CXX} -std=c++17 -O2 -I${PROJECT_SOURCE_DIR}/src ${PROJECT_SOURCE_DIR}/tools/embed.cpp -o ${generated}/embed
  COMMAND ${generated}/embed ${PROJECT_SOURCE_DIR}/assets ${generated} ${generated}/presets.zip
  DEPENDS ${assets} ${generated}/presets.zip tools/embed.cpp src/resources/Scrambling.h)
target_sources(Tremlox PRIVATE ${generated}/EmbeddedFiles.bin)
target_include_directories(Tremlox PUBLIC ${PROJECT_BINARY_DIR}/generated)
set_source_files_properties(src/resources/BinaryObject.cpp PROPERTIES OBJECT_DEPENDS ${generated}/EmbeddedFiles.bin)
