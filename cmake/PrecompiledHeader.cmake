# Precompiled headers that the compiler cache can share between checkouts.

# Packages keep the old dates of their headers, so only their versions tell that a precompiled header is out of date.
if(EXISTS /var/lib/dpkg/status)
    set(PACKAGES ${PROJECT_BINARY_DIR}/precompiled/packages.txt)
    add_custom_command(OUTPUT ${PACKAGES} DEPENDS /var/lib/dpkg/status
        COMMAND dpkg-query -W "clang*" "*-dev" > ${PACKAGES}.new
        COMMAND ${CMAKE_COMMAND} -E copy_if_different ${PACKAGES}.new ${PACKAGES} VERBATIM)
endif()

# A precompiled header holds absolute paths, so its bytes differ in every checkout. The cache is told
# (tools/setup) to hash a .sum file beside it instead, which is made from the preprocessed text and so
# changes with every header inside.
function(add_precompiled_header name header)
    set(pch ${PROJECT_BINARY_DIR}/precompiled/${name}.pch)
    string(TOUPPER ${CMAKE_BUILD_TYPE} type)
    separate_arguments(flags UNIX_COMMAND "${CMAKE_CXX_FLAGS} ${CMAKE_CXX_FLAGS_${type}}")
    get_directory_property(options COMPILE_OPTIONS)
    set(compile ${CMAKE_CXX_COMPILER} -std=c++20 ${flags} ${options} ${ARGN} -I${PROJECT_SOURCE_DIR}/src
        -x c++-header ${header})
    file(MAKE_DIRECTORY ${PROJECT_BINARY_DIR}/precompiled)
    add_custom_command(OUTPUT ${pch} ${pch}.sum
        COMMAND ${compile} -fpch-instantiate-templates -Xclang -fno-pch-timestamp -MD -MF ${pch}.d -o ${pch}
        COMMAND ${compile} -fmacro-prefix-map=${PROJECT_SOURCE_DIR}/= -E -P -dD | sha256sum > ${pch}.sum
        DEPENDS ${PACKAGES} DEPFILE ${pch}.d
        COMMENT "Precompiling the header '${name}'" COMMAND_EXPAND_LISTS VERBATIM)
    add_custom_target(${name}Header DEPENDS ${pch})
    set_target_properties(${name}Header PROPERTIES FILE ${pch} OPTIONS "${ARGN}")
endfunction()

# Compiles a target's sources with the header and with the options that it was made with. Further
# arguments are sources that do without the header.
function(use_precompiled_header target name)
    get_target_property(pch ${name}Header FILE)
    get_target_property(options ${name}Header OPTIONS)
    get_target_property(sources ${target} SOURCES)
    list(REMOVE_ITEM sources ${ARGN} "")
    target_compile_options(${target} PRIVATE ${options})
    set_source_files_properties(${sources} TARGET_DIRECTORY ${target} PROPERTIES OBJECT_DEPENDS ${pch}
        COMPILE_OPTIONS "-Xclang;-fno-pch-timestamp;-Xclang;-include-pch;-Xclang;${pch}")
    add_dependencies(${target} ${name}Header)
endfunction()
