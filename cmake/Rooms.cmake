# A room is a folder: every source file in it is built, none has to be listed anywhere.

# room(name FOLDER folder [EXACT] [USES libraries...] [PRECOMPILE headers...])
# makes the static library of a folder. A folder without sources makes a library without code.
function(room name)
    cmake_parse_arguments(ROOM "EXACT" "FOLDER" "USES;PRECOMPILE" ${ARGN})
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS "${CMAKE_SOURCE_DIR}/${ROOM_FOLDER}/*.cpp")
    if(sources)
        add_library(${name} STATIC ${sources})
        target_link_libraries(${name} PUBLIC quennoria-options ${ROOM_USES})
        if(ROOM_EXACT)
            target_link_libraries(${name} PUBLIC quennoria-exact)
        endif()
        if(ROOM_PRECOMPILE)
            target_precompile_headers(${name} PRIVATE ${ROOM_PRECOMPILE})
        endif()
    else()
        add_library(${name} INTERFACE)
        target_link_libraries(${name} INTERFACE quennoria-options ${ROOM_USES})
    endif()
endfunction()

# program(name FOLDER folder [USES libraries...]) makes build/<preset>/bin/<name> of a folder.
function(program name)
    cmake_parse_arguments(PROGRAM "" "FOLDER" "USES" ${ARGN})
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS "${CMAKE_SOURCE_DIR}/${PROGRAM_FOLDER}/*.cpp")
    if(sources)
        add_executable(${name} ${sources})
        target_link_libraries(${name} PRIVATE quennoria-options ${PROGRAM_USES})
    endif()
endfunction()

# tests(folder [USES libraries...]) makes one test program of the sources that lie directly in tests/<folder>.
# Its tests are named after the folder: logic/model/MapTest.Corners.
function(tests folder)
    cmake_parse_arguments(TESTS "" "" "USES" ${ARGN})
    file(GLOB sources CONFIGURE_DEPENDS "${CMAKE_SOURCE_DIR}/tests/${folder}/*.cpp")
    if(sources)
        string(REPLACE "/" "-" name "test-${folder}")
        add_executable(${name} ${sources})
        target_link_libraries(${name} PRIVATE quennoria-options test-support ${TESTS_USES})
        target_precompile_headers(${name} REUSE_FROM test-support)
        gtest_discover_tests(${name} TEST_PREFIX "${folder}/" DISCOVERY_TIMEOUT 60
            WORKING_DIRECTORY "${CMAKE_SOURCE_DIR}" PROPERTIES TIMEOUT 600)
    endif()
endfunction()
