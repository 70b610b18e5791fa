# Where the app lies once it is installed, and the Debian package that `make package` writes: tools/make_package.
include(GNUInstallDirs)
set(CMAKE_SKIP_INSTALL_ALL_DEPENDENCY ON) # no tests
install(TARGETS lumo DESTINATION games)
install(DIRECTORY content DESTINATION share/lumo PATTERN art EXCLUDE PATTERN voice EXCLUDE PATTERN README.md EXCLUDE)
install(DIRECTORY build/content DESTINATION share/lumo/build)
install(FILES cmake/package/com.lumo.toddler.desktop DESTINATION share/applications)
install(FILES cmake/package/com.lumo.toddler.metainfo.xml DESTINATION share/metainfo)
install(FILES build/package/com.lumo.toddler.png DESTINATION share/icons/hicolor/256x256/apps)
install(FILES build/package/copyright build/package/changelog.gz DESTINATION share/doc/lumo)

set(CPACK_GENERATOR DEB)
set(CPACK_PACKAGE_DIRECTORY ${CMAKE_SOURCE_DIR}/build)
set(CPACK_PACKAGE_DESCRIPTION_SUMMARY "Learning games for small children")
set(CPACK_PACKAGE_DESCRIPTION "Games of letters, numbers, shapes and colors for children of two to six,
with a kind voice that praises and corrects them. Parents have settings
behind a gate of their own.")
set(CPACK_STRIP_FILES ON)
set(CPACK_THREADS 0)
set(CPACK_INSTALL_DEFAULT_DIRECTORY_PERMISSIONS
  OWNER_READ OWNER_WRITE OWNER_EXECUTE GROUP_READ GROUP_EXECUTE WORLD_READ WORLD_EXECUTE)
set(CPACK_DEBIAN_FILE_NAME DEB-DEFAULT)
set(CPACK_DEBIAN_PACKAGE_MAINTAINER "The makers of Lumo <makers@lumo.example>") # who publishes it puts a real address here
set(CPACK_DEBIAN_PACKAGE_SECTION games)
set(CPACK_DEBIAN_PACKAGE_RECOMMENDS xdg-utils)
include(CPack)
