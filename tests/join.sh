#!/bin/sh
# Writes a source file that has several tests, each in a namespace of its own, and runs the one by whose name it is
# called: what they include is compiled once for all. It ends as hosts do, without a usual exit, which would take away
# what work in the background still uses.
grep -h '^#include' "$@" | grep -v '\.moc"' | awk '!seen[$0]++'
echo '#include "Support/Joined.h"'
for test; do
    printf '#define JOINED %s\nnamespace JOINED {\n#include "%s"\n}\n#undef JOINED\n' "In$(basename "$test" .cpp)" "$test"
done
echo 'int main(int count, char** arguments)
{
    const std::string path = arguments[0], name = path.substr(path.rfind('"'/'"') + 1);'
for test; do
    name=$(basename "$test" .cpp)
    echo "    if (name == \"$name\") std::_Exit(In$name::main(count, arguments));"
done
echo '    return 1;
}'
