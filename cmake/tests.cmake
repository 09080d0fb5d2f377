include(GoogleTest)

# game_tests(NAME LIBS...): one test program of every *_test.cpp in the calling folder.
function(game_tests name)
  file(GLOB sources CONFIGURE_DEPENDS *_test.cpp)
  add_executable(${name} ${sources})
  target_link_libraries(${name} PRIVATE house_rules ${ARGN} GTest::gmock GTest::gtest_main)
  gtest_discover_tests(${name} DISCOVERY_MODE PRE_TEST PROPERTIES TIMEOUT 120
                       WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
endfunction()
