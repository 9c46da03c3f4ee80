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

# asset(title.ogg COMMAND sound ... DEPENDS ...): one file of the data set, made at build time in assets/.
# Only the optimised build makes them; the one with the sanitizers links to the same folder.
add_custom_target(assets ALL)
function(asset file)
  if(NOT DATA_SET)
    return()
  endif()
  cmake_parse_arguments(ASSET "" "COMMENT" "COMMAND;DEPENDS" ${ARGN})
  set(output ${ASSETS}/${file})
  cmake_path(GET output PARENT_PATH folder)
  add_custom_command(OUTPUT ${output}
    COMMAND ${CMAKE_COMMAND} -E make_directory ${folder}
    COMMAND ${ASSET_COMMAND}
    DEPENDS ${ASSET_DEPENDS}
    COMMENT "Making ${file}"
    VERBATIM)
  string(MAKE_C_IDENTIFIER "asset_${file}" target)
  add_custom_target(${target} DEPENDS ${output})
  add_dependencies(assets ${target})
endfunction()
