# How a folder becomes a library, a program or a test.

# room(core SOURCES a.cpp USES storage LIBRARIES ZLIB::ZLIB): one library a folder. USES names the rooms
# whose code it may call: what is not named doesn't link.
function(room name)
  cmake_parse_arguments(ROOM "" "" "SOURCES;USES;LIBRARIES" ${ARGN})
  add_library(${name} STATIC ${ROOM_SOURCES})
  target_link_libraries(${name} PUBLIC ${ROOM_USES} Threads::Threads PRIVATE ${ROOM_LIBRARIES})
endfunction()

# program(pack SOURCES main.cpp USES storage)
function(program name)
  cmake_parse_arguments(PROGRAM "" "" "SOURCES;USES;LIBRARIES" ${ARGN})
  add_executable(${name} ${PROGRAM_SOURCES})
  target_link_libraries(${name} PRIVATE ${PROGRAM_USES} ${PROGRAM_LIBRARIES})
endfunction()

# room_test(core SOURCES bits_test.cpp USES core): one test program a room, one line in the summary.
function(room_test name)
  cmake_parse_arguments(TEST "" "" "SOURCES;USES;LIBRARIES" ${ARGN})
  add_executable(${name}_test ${TEST_SOURCES})
  target_link_libraries(${name}_test PRIVATE ${TEST_USES} ${TEST_LIBRARIES} GTest::gtest_main)
  add_test(NAME ${name} COMMAND ${name}_test)
  set_tests_properties(${name} PROPERTIES TIMEOUT 300)
endfunction()
