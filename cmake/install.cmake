# `cmake --install` gives what users get: the plug-ins without symbols, and the terms that must go with them
set(tremlox_install_folder ${PROJECT_BINARY_DIR}/install)
if(CMAKE_INSTALL_PREFIX_INITIALIZED_TO_DEFAULT)
  set_property(CACHE CMAKE_INSTALL_PREFIX PROPERTY VALUE ${tremlox_install_folder})
endif()

install(CODE "set(CMAKE_INSTALL_DO_STRIP ON)")   # as with --strip: the Windows files lose more than half
set(tremlox_installed_VST3 $<TARGET_PROPERTY:Tremlox,JUCE_PRODUCT_NAME>.vst3)
set(tremlox_installed_VST $<TARGET_FILE_NAME:Tremlox_VST>)
install(TARGETS Tremlox_VST3 DESTINATION ${tremlox_installed_VST3}/Contents/x86_64-$<IF:$<PLATFORM_ID:Windows>,win,linux>)
install(TARGETS Tremlox_VST DESTINATION .)

# The bundle has copies of its own, as it is handed on alone
foreach(folder . ${tremlox_installed_VST3}/Contents/Resources)
  install(FILES NOTICES.txt DESTINATION ${folder})
  install(FILES LICENSE DESTINATION ${folder} RENAME LICENSE.txt)
endforeach()
