# precompile(NAME HEADER FOR target SOURCES files... [FLAGS flags...]) compiles HEADER once for those sources, with the
# target's flags and those that the sources have besides.
#
# CMake's own precompiled headers would defeat ccache in a second clone, because the compiled file holds the clone's
# path. So this one is never cached itself, and ccache knows it by NAME.pch.sum, a digest of the headers' contents.
#
# Other compilers than Clang build without, which holds the sources to include what they use.
function(precompile name header)
  if(NOT CMAKE_CXX_COMPILER_ID STREQUAL Clang)
    return()
  endif()
  cmake_parse_arguments(PARSE_ARGV 2 given "" FOR "SOURCES;FLAGS")
  set(pch ${CMAKE_BINARY_DIR}/made/${name}.pch)
  set(source ${CMAKE_BINARY_DIR}/made/precompiled_${name}.cpp)
  set(folders $<TARGET_PROPERTY:${given_FOR},INCLUDE_DIRECTORIES>)
  file(RELATIVE_PATH header ${CMAKE_BINARY_DIR}/made ${CMAKE_SOURCE_DIR}/${header})
  file(CONFIGURE OUTPUT ${source} CONTENT "#include \"${header}\"\n")

  add_library(precompiled_${name} OBJECT ${source})
  add_dependencies(precompiled_${name} make_messages)
  set_target_properties(precompiled_${name} PROPERTIES CXX_COMPILER_LAUNCHER "")
  target_include_directories(precompiled_${name} PRIVATE ${folders})
  target_compile_options(precompiled_${name} PRIVATE $<TARGET_PROPERTY:${given_FOR},COMPILE_OPTIONS> ${given_FLAGS}
    -xc++-header -fpch-instantiate-templates "SHELL:-Xclang -fno-pch-timestamp")

  add_custom_command(OUTPUT ${pch} BYPRODUCTS ${pch}.sum
    COMMAND ${CMAKE_CXX_COMPILER} -std=c++${CMAKE_CXX_STANDARD} -E -P -dD "-I$<JOIN:${folders},;-I>" ${source} | sha256sum > ${pch}.sum
    COMMAND ${CMAKE_COMMAND} -E copy $<TARGET_OBJECTS:precompiled_${name}> ${pch}
    DEPENDS precompiled_${name} $<TARGET_OBJECTS:precompiled_${name}>
    COMMAND_EXPAND_LISTS)
  add_custom_target(make_${name}_pch DEPENDS ${pch})  # or it would wait for all that the target links
  set_property(SOURCE ${given_SOURCES} APPEND PROPERTY OBJECT_DEPENDS ${pch})
  set_property(SOURCE ${given_SOURCES} APPEND PROPERTY COMPILE_OPTIONS -include-pch ${pch})
endfunction()
