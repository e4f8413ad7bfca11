# cmake -D FILE=… -D VERSION=… -P Revision.cmake: writes the commit that is built and its version into a source file, and leaves it
# alone while they stay the same.
include("${CMAKE_CURRENT_LIST_DIR}/Version.cmake")
execute_process(COMMAND git --no-optional-locks describe --always --dirty --abbrev=12 --exclude=*
    OUTPUT_VARIABLE revision OUTPUT_STRIP_TRAILING_WHITESPACE ERROR_QUIET)
if(NOT revision)
    set(revision Unknown)
endif()
file(CONFIGURE OUTPUT "${FILE}" CONTENT "extern const char *const REVISION, *const VERSION;
const char *const REVISION = \"${revision}\", *const VERSION = \"${VERSION}\";
")
