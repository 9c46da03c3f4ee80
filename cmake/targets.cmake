# How a folder becomes a library, a program or a test.

# The headers of the standard library are more than half of what a small file reads. They are read once for
# all modules, and once with GoogleTest for all tests. Every file still includes what it uses, as a build with
# -DCMAKE_DISABLE_PRECOMPILE_HEADERS=ON shows.
set(STANDARD_HEADERS
  <algorithm> <array> <atomic> <cmath> <cstdint> <exception> <filesystem> <functional> <map> <memory> <mutex>
  <optional> <set> <span> <string> <string_view> <unordered_map> <utility> <vector>)
# The game's files also share those of the framework that nearly all of them draw with, and the game's state.
set(GAME_HEADERS ${STANDARD_HEADERS}
  <framework/core/stream_util.h> <framework/media/resource_manager.h> <framework/render/graphics_scopes.h>
  <framework/shell/forms/form_base.h> <framework/storage/property.h> <framework/text/language.h>
  <framework/text/text_layout.h> <game/state/app_data.h>)
file(CONFIGURE OUTPUT headers.cpp CONTENT "")
function(precompile name)
  add_library(${name} OBJECT ${CMAKE_CURRENT_BINARY_DIR}/headers.cpp)
  target_precompile_headers(${name} PRIVATE ${ARGN})
  set_property(TARGET ${name} PROPERTY
    CXX_COMPILER_LAUNCHER ${CMAKE_SOURCE_DIR}/cmake/compile_header.sh ${CMAKE_CXX_COMPILER_LAUNCHER})
endfunction()
precompile(headers ${STANDARD_HEADERS})
precompile(test_headers ${STANDARD_HEADERS} <gtest/gtest.h>)
precompile(game_headers ${GAME_HEADERS})
precompile(game_test_headers ${GAME_HEADERS} <gtest/gtest.h>)
set(TESTS_UNOPTIMISED -O0)  # optimising a test takes longer than running it
foreach(target test_headers game_test_headers)
  target_link_libraries(${target} PRIVATE GTest::gtest)
  target_compile_options(${target} PRIVATE ${TESTS_UNOPTIMISED})
endforeach()

function(reuse_headers target headers)
  file(RELATIVE_PATH folder ${CMAKE_SOURCE_DIR} ${CMAKE_CURRENT_SOURCE_DIR})
  if(folder MATCHES "^((tests/)?game|tools/playthrough|bench)(/|$)")
    set(headers game_${headers})
  endif()
  target_precompile_headers(${target} REUSE_FROM ${headers})
endfunction()

# all_sources(sources EXCEPT surface): those of this folder and its sub-folders, but for the named ones.
function(all_sources variable)
  cmake_parse_arguments(ALL "" "" "EXCEPT" ${ARGN})
  file(GLOB_RECURSE found CONFIGURE_DEPENDS RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} *.cpp)
  foreach(folder ${ALL_EXCEPT})
    list(FILTER found EXCLUDE REGEX "^${folder}/")
  endforeach()
  set(${variable} ${found} PARENT_SCOPE)
endfunction()

# module(core SOURCES a.cpp USES storage LIBRARIES ZLIB::ZLIB): one static library for a folder. USES names the
# modules that it calls.
function(module name)
  cmake_parse_arguments(MODULE "" "" "SOURCES;USES;LIBRARIES" ${ARGN})
  add_library(${name} STATIC ${MODULE_SOURCES})
  target_link_libraries(${name} PUBLIC ${MODULE_USES} Threads::Threads PRIVATE ${MODULE_LIBRARIES})
  reuse_headers(${name} headers)
endfunction()

# program(pack SOURCES main.cpp USES storage)
function(program name)
  cmake_parse_arguments(PROGRAM "" "" "SOURCES;USES;LIBRARIES" ${ARGN})
  add_executable(${name} ${PROGRAM_SOURCES})
  target_link_libraries(${name} PRIVATE ${PROGRAM_USES} ${PROGRAM_LIBRARIES})
  reuse_headers(${name} headers)
endfunction()

# module_test(core SOURCES bits_test.cpp USES core): the program core_test, which ctest runs as "core". The preset
# "check" builds all of them; the others build one that is asked for by name. With PARTS 3 each of "core1", "core2"
# and "core3" runs a third of its tests, all at the same time.
function(module_test name)
  cmake_parse_arguments(TEST "" "PARTS" "SOURCES;USES;LIBRARIES" ${ARGN})
  if(NOT TEST_SOURCES)
    return()
  endif()
  add_executable(${name}_test ${TEST_SOURCES})
  target_link_libraries(${name}_test PRIVATE ${TEST_USES} ${TEST_LIBRARIES} GTest::gtest_main)
  reuse_headers(${name}_test test_headers)
  target_compile_options(${name}_test PRIVATE ${TESTS_UNOPTIMISED})
  set_target_properties(${name}_test PROPERTIES EXCLUDE_FROM_ALL ${DATA_SET})
  if(NOT TEST_PARTS)
    add_test(NAME ${name} COMMAND ${name}_test)
    set_tests_properties(${name} PROPERTIES TIMEOUT 1800)
    return()
  endif()
  foreach(part RANGE 1 ${TEST_PARTS})
    math(EXPR index "${part} - 1")
    add_test(NAME ${name}${part} COMMAND ${name}_test)
    set_tests_properties(${name}${part} PROPERTIES TIMEOUT 1800
      ENVIRONMENT "GTEST_TOTAL_SHARDS=${TEST_PARTS};GTEST_SHARD_INDEX=${index}")
  endforeach()
endfunction()

# all_inputs(maps map/*.txt): what a step of the build reads, and a file with their names. Ninja doesn't notice that
# one of them has gone, but that this list has changed.
function(all_inputs variable)
  file(GLOB_RECURSE found CONFIGURE_DEPENDS ${ARGN})
  set(list ${CMAKE_CURRENT_BINARY_DIR}/${variable}.txt)
  file(CONFIGURE OUTPUT ${list} CONTENT "${found}" @ONLY)
  set(${variable} ${found} ${list} PARENT_SCOPE)
endfunction()

# asset(title.ogg COMMAND sound ... DEPENDS ...): one file of the data set, made at build time in assets/.
# Only the optimised build makes them; the one with the sanitizers links to the same folder.
add_custom_target(assets ALL)
function(asset file)
  if(NOT DATA_SET)
    return()
  endif()
  cmake_parse_arguments(ASSET "" "" "COMMAND;DEPENDS" ${ARGN})
  set(output ${ASSETS}/${file})
  cmake_path(GET output PARENT_PATH folder)
  add_custom_command(OUTPUT ${output}
    COMMAND ${CMAKE_COMMAND} -E make_directory ${folder}
    COMMAND ${ASSET_COMMAND}
    DEPENDS ${ASSET_DEPENDS}
    COMMENT "Making ${file}"
    VERBATIM)
  set_property(GLOBAL APPEND PROPERTY DATA_SET_FILES ${output})
  string(MAKE_C_IDENTIFIER "asset_${file}" target)
  add_custom_target(${target} DEPENDS ${output})
  add_dependencies(assets ${target})
endfunction()

# Archives and clips that nothing makes any more would pass the checks here and be missing everywhere else.
function(remove_old_assets)
  get_property(made GLOBAL PROPERTY DATA_SET_FILES)
  file(GLOB_RECURSE old ${ASSETS}/*.dat ${ASSETS}/*.ogg)
  list(REMOVE_ITEM old ${made})
  if(DATA_SET AND old)
    file(REMOVE ${old})
  endif()
endfunction()
