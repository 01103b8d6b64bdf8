# Writes marks.cpp (see marks.h): cmake -D OUT=marks.cpp -D SEAL=<keys of the game's cipher> -P marks.cmake

set(text "#include \"workshop/marks.h\"\n\nnamespace workshop::marks {\n\n")

function(mark name)
  set(sums ${SEAL})
  list(TRANSFORM ARGN PREPEND ${CMAKE_CURRENT_LIST_DIR}/ OUTPUT_VARIABLE patterns)
  file(GLOB files ${patterns})
  foreach(file ${files})
    file(SHA256 ${file} sum)
    string(APPEND sums ${sum})
  endforeach()
  string(SHA256 sum "${sums}")
  set(text "${text}const char* const ${name} = \"${sum}\";\n" PARENT_SCOPE)
endfunction()

set(drawn render.cpp picture.* random.h region.* ../stage/geometry.*)
set(heard sound/signal.* sound/room.* sound/encode.cpp random.h)
mark(pixels ${drawn})
mark(packing atlas.* files.* packer.cpp picture.* sealing.h webp.* ../engine/cipher.*)
mark(films ${drawn} film.* frame.* ../stage/channel.*)
mark(effects ${heard} sound/effect.* sound/kit.* sound/things.cpp sound/nature.cpp sound/machines.cpp)
mark(music ${heard} sound/music.* sound/melody.* sound/harmony.* sound/instrument.* sound/kit.*)

file(WRITE ${OUT} "${text}\n}  // namespace workshop::marks\n")
