# What cpack reads when it makes a package: its version is that of this moment. The packages of earlier ones go.
set(VERSION "${CPACK_PACKAGE_VERSION}")
include("${CMAKE_CURRENT_LIST_DIR}/Version.cmake")
set(CPACK_PACKAGE_VERSION "${VERSION}")
file(GLOB earlier "${CPACK_PACKAGE_DIRECTORY}/${CPACK_PACKAGE_NAME}_*.deb")
if(earlier)
    file(REMOVE ${earlier})
endif()
