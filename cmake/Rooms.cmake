# A room is a folder: every source file in it is built, none has to be listed anywhere.

# The headers that nearly every file needs, read by the compiler once for all rooms and programs: a file then compiles in three
# quarters of the time. Larger ones (JSON, Boost) make every file slower that does not need them.
set(PRECOMPILED <algorithm> <deque> <functional> <map> <memory> <optional> <span> <string> <vector>)

# Every folder of the client reads the stage and the match as well.
set(PRECOMPILED_FOR_CLIENT <filesystem> <set> <unordered_map> base/Completion.h base/Log.h stage/core/Template.h stage/core/Waits.h
    stage/canvas/Image.h stage/canvas/text/Label.h stage/motion/Sequence.h logic/data/GameLogicData.h logic/model/GameState.h)

function(precompile target)
    if(target STREQUAL base)
        target_precompile_headers(base PRIVATE ${PRECOMPILED})
    elseif(target STREQUAL client AND BY_FOLDER)
        target_precompile_headers(client PRIVATE ${PRECOMPILED} ${PRECOMPILED_FOR_CLIENT})
    else()
        target_precompile_headers(${target} REUSE_FROM base)
    endif()
endfunction()

# The sources of a folder are compiled as one, in a quarter of the time, and a new file disturbs no other folder. So what a file keeps
# to itself needs a name of its own within its folder. The debug preset goes file by file, for the debugger and the editor.
option(BY_FOLDER "Compile the sources of each folder together" ON)

function(compile_by_folder target)
    set_target_properties(${target} PROPERTIES UNITY_BUILD ${BY_FOLDER} UNITY_BUILD_MODE GROUP)
    foreach(source ${ARGN})
        get_filename_component(folder "${source}" DIRECTORY)
        file(RELATIVE_PATH folder "${CMAKE_SOURCE_DIR}" "${folder}")
        string(MAKE_C_IDENTIFIER "${folder}" group)
        set_source_files_properties("${source}" PROPERTIES UNITY_GROUP ${group})
    endforeach()
endfunction()

# Targets that only .ci/run builds: all_verify_interface_header_sets compiles every header of every room by itself, and whole-<room>
# links everything that the room holds, used or not, so that nothing calls what nobody has written.
set(CMAKE_VERIFY_INTERFACE_HEADER_SETS ON)

# room(name FOLDER folder [EXACT] [USES libraries...]) makes the library of a folder. A folder without sources makes a library
# without code. The libraries are static; only the sanitized programs share them, for one with the client would be half a gigabyte.
function(room name)
    cmake_parse_arguments(ROOM "EXACT" "FOLDER" "USES" ${ARGN})
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS "${CMAKE_SOURCE_DIR}/${ROOM_FOLDER}/*.cpp")
    if(sources)
        add_library(${name} ${sources})
        set_target_properties(${name} PROPERTIES DEFINE_SYMBOL "") # or no room could use the precompiled headers of another
        target_link_libraries(${name} PUBLIC quennoria-options ${ROOM_USES})
        if(ROOM_EXACT)
            target_link_libraries(${name} PUBLIC quennoria-exact)
        endif()
        precompile(${name})
        compile_by_folder(${name} ${sources})
        add_executable(whole-${name} EXCLUDE_FROM_ALL "${CMAKE_SOURCE_DIR}/cmake/Whole.cpp")
        target_link_libraries(whole-${name} PRIVATE "$<LINK_LIBRARY:WHOLE_ARCHIVE,${name}>")
        set_target_properties(whole-${name} PROPERTIES RUNTIME_OUTPUT_DIRECTORY "${CMAKE_BINARY_DIR}/whole")
        set(headers PUBLIC)
    else()
        add_library(${name} INTERFACE)
        target_link_libraries(${name} INTERFACE quennoria-options ${ROOM_USES})
        set(headers INTERFACE)
    endif()
    file(GLOB_RECURSE files CONFIGURE_DEPENDS "${CMAKE_SOURCE_DIR}/${ROOM_FOLDER}/*.h")
    target_sources(${name} ${headers} FILE_SET HEADERS BASE_DIRS "${CMAKE_SOURCE_DIR}" FILES ${files})
    set_property(GLOBAL APPEND PROPERTY CODE_OF_ROOMS ${sources} ${files})
endfunction()

# program(name FOLDER folder [USES libraries...]) makes build/<preset>/bin/<name> of a folder.
function(program name)
    cmake_parse_arguments(PROGRAM "" "FOLDER" "USES" ${ARGN})
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS "${CMAKE_SOURCE_DIR}/${PROGRAM_FOLDER}/*.cpp")
    if(sources)
        add_executable(${name} ${sources})
        target_link_libraries(${name} PRIVATE quennoria-options ${PROGRAM_USES})
        precompile(${name})
        compile_by_folder(${name} ${sources})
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
        compile_by_folder(${name} ${sources})
        gtest_discover_tests(${name} TEST_PREFIX "${folder}/" DISCOVERY_TIMEOUT 60
            WORKING_DIRECTORY "${CMAKE_SOURCE_DIR}" PROPERTIES TIMEOUT 600)
    endif()
endfunction()
