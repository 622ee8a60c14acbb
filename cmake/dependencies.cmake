# What the plug-in is built from, and the settings that all its code shares

foreach(package PNG JPEG ZLIB SQLite3)
  find_package(${package} REQUIRED)
endforeach()
find_package(JUCE 7.0.5 CONFIG REQUIRED)   # juceaide comes with it and runs on the build machine
find_library(FLAC FLAC REQUIRED)

# VST 2 interface: copied, as its own folder must not be searched; JUCE's host code counts on 8 speakers and
# overwrites the heap otherwise; it warns of each name that its authors had to guess
find_path(FST pluginterfaces/fst/fst.h NO_CMAKE_FIND_ROOT_PATH REQUIRED)
foreach(header fst aeffect aeffectx)
  file(READ ${FST}/pluginterfaces/fst/${header}.h text)
  string(REPLACE "speakers[]" "speakers[8]" text "${text}")
  string(REGEX REPLACE "# *warning[^\n]*" "" text "${text}")
  file(CONFIGURE OUTPUT vst2/pluginterfaces/vst2.x/${header}.h @ONLY
    CONTENT "#define FST_DONT_DEPRECATE_UNKNOWN\n${text}")
endforeach()
juce_set_vst2_sdk_path(${PROJECT_BINARY_DIR}/vst2)

# For every target with JUCE modules: Debian's JUCE lacks its bundled codecs
add_library(tremlox_base INTERFACE)
target_link_libraries(tremlox_base INTERFACE ${PNG_LIBRARIES} ${JPEG_LIBRARIES} ${FLAC} ${ZLIB_LIBRARIES} ${SQLite3_LIBRARIES})
target_include_directories(tremlox_base SYSTEM INTERFACE
  ${PNG_INCLUDE_DIRS} ${JPEG_INCLUDE_DIRS} ${ZLIB_INCLUDE_DIRS} ${SQLite3_INCLUDE_DIRS})
target_compile_definitions(tremlox_base INTERFACE
  CURL_DISABLE_DEPRECATION
  DONT_SET_USING_JUCE_NAMESPACE=1
  JUCE_DISPLAY_SPLASH_SCREEN=0
  JUCE_USE_CURL=$<NOT:$<BOOL:${WIN32}>>
  JUCE_USE_OGGVORBIS=0
  JUCE_VST3_CAN_REPLACE_VST2=0
  JUCE_WEB_BROWSER=0)
# Texts and old documents compare and cut floats exactly: no fused operations
target_compile_options(tremlox_base INTERFACE -march=x86-64-v2 -ffp-contract=off)
if(WIN32)
  find_library(FASTMATH fastmath REQUIRED)   # MinGW's own maths functions are many times slower
  target_link_libraries(tremlox_base INTERFACE ${FASTMATH})
  target_compile_definitions(tremlox_base INTERFACE FLAC__NO_DLL JUCE_USE_DIRECTWRITE=0)
  target_link_options(tremlox_base INTERFACE -static)
endif()

# For our own code alone, never for JUCE's modules
get_target_property(tremlox_warnings juce::juce_recommended_warning_flags INTERFACE_COMPILE_OPTIONS)
list(APPEND tremlox_warnings -Werror -Wno-dangling-pointer)   # GCC 12 takes JUCE's listener lists for dangling

# JUCE's GUI headers cost each file 3 s, or half a second precompiled. So the folders that draw get them from the
# start, in src/ and in tests/; the other folders would lose by it.
function(tremlox_precompile_gui target sources)
  set(others ${sources})
  list(FILTER sources INCLUDE REGEX "/(src|tests)/(styles|ui|editor|waveeditor|panels|modrixes/panels|presetbrowser)/.*\\.cpp$")
  if(sources)
    list(REMOVE_ITEM others ${sources})
    file(GLOB juce_sources ${JUCE_MODULES_DIR}/*/*.cpp)
    set_source_files_properties(${others} ${juce_sources} PROPERTIES SKIP_PRECOMPILE_HEADERS ON)
    target_precompile_headers(${target} PRIVATE <juce_gui_basics/juce_gui_basics.h>)
    # The compiler takes no header that it has read with other settings
    set_source_files_properties(${CMAKE_CURRENT_BINARY_DIR}/CMakeFiles/${target}.dir/cmake_pch.hxx.cxx
      PROPERTIES COMPILE_OPTIONS "${tremlox_warnings}")
  endif()
endfunction()
