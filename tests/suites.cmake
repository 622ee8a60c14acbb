# CTest reads this when it starts, in the build folder: asks the test program for its suites
execute_process(COMMAND ${tests} --gtest_list_tests --gtest_filter=${filter}
  OUTPUT_VARIABLE names RESULT_VARIABLE result)
if(NOT result EQUAL 0)
  message(FATAL_ERROR "The test program is not built or does not run: ${result}")
endif()
string(REGEX MATCHALL "(^|\n)[^ \n]+\\." suites "${names}")
foreach(suite ${suites})
  string(REGEX REPLACE "^\n|\\.$" "" suite "${suite}")
  # A home of its own: suites run side by side, and never touch the developer's settings
  string(MAKE_C_IDENTIFIER "${suite}" home)
  file(MAKE_DIRECTORY "${homes}/${home}")
  add_test(${suite} ${tests} --gtest_brief=1 "--gtest_filter=${suite}.*")
  set_tests_properties(${suite} PROPERTIES TIMEOUT 300 ENVIRONMENT "HOME=${homes}/${home}")
  # Outside a debugger a jassert only prints this, and the program goes on
  set_tests_properties(${suite} PROPERTIES FAIL_REGULAR_EXPRESSION "JUCE Assertion failure")
endforeach()
