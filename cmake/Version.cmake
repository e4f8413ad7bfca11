# Adds the number of commits to VERSION, so that each package is newer than the one before. A checkout without its whole history
# cannot count them.
execute_process(COMMAND git rev-parse --is-shallow-repository WORKING_DIRECTORY "${CMAKE_CURRENT_LIST_DIR}"
    OUTPUT_VARIABLE shallow OUTPUT_STRIP_TRAILING_WHITESPACE ERROR_QUIET)
execute_process(COMMAND git rev-list --count HEAD WORKING_DIRECTORY "${CMAKE_CURRENT_LIST_DIR}"
    OUTPUT_VARIABLE commits OUTPUT_STRIP_TRAILING_WHITESPACE ERROR_QUIET)
if(shallow STREQUAL "false" AND commits)
    string(APPEND VERSION ".${commits}")
endif()
