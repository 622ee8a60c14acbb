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
target_link_libraries(tremlox_base INTERFACE PNG::PNG JPEG::JPEG ${FLAC} ZLIB::ZLIB SQLite::SQLite3)
target_compile_definitions(tremlox_base INTERFACE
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
