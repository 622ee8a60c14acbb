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

# The headers of JUCE and of the state cost a file five seconds, far more than its own code. So the files of a folder
# are compiled as one: what they keep to themselves needs a name that is unique in the folder, unless APART is given.
option(TREMLOX_UNITY "Compile the files of each folder as one" ON)
function(tremlox_unite_folders target root sources)
  if(NOT TREMLOX_UNITY)
    return()
  endif()
  set(apart OFF)
  if(APART IN_LIST ARGN)
    set(apart ON)
  endif()

  foreach(source ${sources})
    # What includes other headers on other systems stays alone
    file(READ ${source} text)
    if(source MATCHES "\\.cpp$" AND NOT text MATCHES "\n#if[^\n]*\n#(include|define)")
      cmake_path(GET source PARENT_PATH folder)
      file(RELATIVE_PATH folder ${root} ${folder})
      string(MAKE_C_IDENTIFIER ${folder} folder)
      list(APPEND folders ${folder})
      list(APPEND files_${folder} ${source})
    endif()
  endforeach()
  list(REMOVE_DUPLICATES folders)

  foreach(folder ${folders})
    set(united ${CMAKE_CURRENT_BINARY_DIR}/united/${folder}.cpp)
    add_custom_command(OUTPUT ${united} VERBATIM COMMENT ""
      COMMAND ${CMAKE_COMMAND} "-DFILES=${files_${folder}}" -DROOT=${root} -DAPART=${apart} -DOUTPUT=${united}
        -P ${CMAKE_CURRENT_FUNCTION_LIST_DIR}/unite.cmake
      DEPENDS ${files_${folder}} ${CMAKE_CURRENT_FUNCTION_LIST_DIR}/unite.cmake)
    target_sources(${target} PRIVATE ${united})
    set_source_files_properties(${files_${folder}} PROPERTIES HEADER_FILE_ONLY ON)
    set_source_files_properties(${united} PROPERTIES COMPILE_OPTIONS "${tremlox_warnings};-Wno-subobject-linkage")
  endforeach()
endfunction()
