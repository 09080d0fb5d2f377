include(GoogleTest)

# What every test reads, compiled once for all programs.
add_executable(test_headers EXCLUDE_FROM_ALL ${CMAKE_SOURCE_DIR}/cmake/test_headers.cpp)
target_link_libraries(test_headers PRIVATE house_rules engine GTest::gmock)
# Tests spend their time in what they test.
target_compile_options(test_headers PRIVATE $<$<CONFIG:Release>:-O0>)
target_precompile_headers(test_headers PRIVATE
  <algorithm> <functional> <map> <memory> <string> <vector> <gmock/gmock.h> <engine/app/director.h>
  <engine/scene/layer.h> <engine/text/label.h>)

# game_tests(NAME LIBS...): one test program of every *_test.cpp in the calling folder. Where nothing of the
# engine is linked, set without_engine first: its definitions are missing there. A test may take 120 seconds, or
# what test_seconds says.
function(game_tests name)
  file(GLOB sources CONFIGURE_DEPENDS *_test.cpp)
  add_executable(${name} ${sources})
  target_link_libraries(${name} PRIVATE house_rules ${ARGN} GTest::gmock GTest::gtest_main)
  # Fixtures are local to their files, tests are not.
  target_compile_options(${name} PRIVATE $<$<CONFIG:Release>:-O0> -Wno-subobject-linkage)
  join_neighbours(${name} 3)
  if(NOT without_engine)
    target_precompile_headers(${name} REUSE_FROM test_headers)
  endif()
  if(NOT test_seconds)
    set(test_seconds 120)
  endif()
  gtest_discover_tests(${name} DISCOVERY_MODE PRE_TEST PROPERTIES TIMEOUT ${test_seconds} COST ${test_seconds}
                       WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
endfunction()
