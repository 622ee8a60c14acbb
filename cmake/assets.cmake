# Packs assets/ into the plug-in. The tools for it run while building, so they are compiled for this machine
# also when the plug-in is built for another one.
find_program(BUILD_MACHINE_CXX NAMES c++ g++ clang++ REQUIRED)
set(generated ${PROJECT_BINARY_DIR}/generated/resources)
file(MAKE_DIRECTORY ${generated})

# The sounds are made from their recipes: the standard hall as one more of these files, all others for the library
set(library ${PROJECT_BINARY_DIR}/generated/library)
set(hall ${generated}/ir_standard_hall_1.wav)
file(MAKE_DIRECTORY ${library})
file(GLOB sound_sources CONFIGURE_DEPENDS tools/sounds/*.cpp)
file(GLOB sound_headers CONFIGURE_DEPENDS tools/sounds/*.h)
add_custom_command(
  OUTPUT ${generated}/sounds
  COMMAND ${BUILD_MACHINE_CXX} -std=c++17 -O2 -ffast-math -pthread ${sound_sources} -o ${generated}/sounds
  DEPENDS ${sound_sources} ${sound_headers})
add_custom_command(
  OUTPUT ${hall}
  COMMAND ${CMAKE_COMMAND} -E rm -rf ${library}/files ${library}/files_reverb
  COMMAND ${generated}/sounds ${PROJECT_SOURCE_DIR}/tools/sounds/recipes.txt ${PROJECT_BINARY_DIR}/generated
  DEPENDS ${generated}/sounds tools/sounds/recipes.txt)

# The factory library is one more too
find_program(SQLITE_PROGRAM sqlite3 REQUIRED)
file(GLOB_RECURSE factory CONFIGURE_DEPENDS factory/*)
add_custom_command(
  OUTPUT ${generated}/presets.zip
  COMMAND ${CMAKE_COMMAND} -D SQLITE=${SQLITE_PROGRAM} -D FACTORY=${PROJECT_SOURCE_DIR}/factory -D OUTPUT=${generated}/presets.zip
    -P ${PROJECT_SOURCE_DIR}/cmake/pack-library.cmake
  WORKING_DIRECTORY ${library}
  DEPENDS ${factory} ${hall} cmake/pack-library.cmake)

file(GLOB_RECURSE assets CONFIGURE_DEPENDS assets/*)
add_custom_command(
  OUTPUT ${generated}/EmbeddedFiles.bin
  BYPRODUCTS ${generated}/EmbeddedFiles.h ${generated}/EmbeddedFiles.inc
  COMMAND ${BUILD_MACHINE_CXX} -std=c++17 -O2 -I${PROJECT_SOURCE_DIR}/src ${PROJECT_SOURCE_DIR}/tools/embed.cpp -o ${generated}/embed
  COMMAND ${generated}/embed ${PROJECT_SOURCE_DIR}/assets ${generated} ${generated}/presets.zip ${hall}
  DEPENDS ${assets} ${generated}/presets.zip tools/embed.cpp src/resources/Scrambling.h)
target_sources(Tremlox PRIVATE ${generated}/EmbeddedFiles.bin)
target_include_directories(Tremlox PUBLIC ${PROJECT_BINARY_DIR}/generated)
set_source_files_properties(src/resources/BinaryObject.cpp PROPERTIES OBJECT_DEPENDS ${generated}/EmbeddedFiles.bin)
