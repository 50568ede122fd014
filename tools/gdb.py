# Prints the content of the base types: gdb -x tools/gdb.py build/quick/kelvo
import gdb
import gdb.printing


def cells(vector):
    first, last = vector["_M_impl"]["_M_start"], vector["_M_impl"]["_M_finish"]
    return [first[i] for i in range(int(last - first))]


class Text:
    def __init__(self, value):
        self.value = value

    def to_string(self):
        return self.value["text_"] if self.value["present_"] else "absent"


class Ref:
    # Prints the dynamic type and the address. Put `print *` before that text to see the object.
    def __init__(self, value):
        self.object = value["object_"]

    def to_string(self):
        return f"({self.object.dynamic_type}) {int(self.object):#x}" if int(self.object) else "null"


class Container:
    def __init__(self, value):
        self.value = value

    def to_string(self):
        if not self.value["present_"]:
            return "absent"
        return None if self.items() else "empty"

    def children(self):
        return ((str(i), item) for i, item in enumerate(self.items()))


class List(Container):
    def items(self):
        return cells(self.value["cells_"])

    def display_hint(self):
        return "array"


class Ordered(Container):
    """Dict and Set, whose removed entries leave gaps."""

    def used(self, entries):
        links = cells(self.value["index_"]["links_"])
        return [entry for entry, link in zip(cells(entries), links) if int(link["next"]) >= -1]


class Set(Ordered):
    def items(self):
        return self.used(self.value["keys_"])

    def display_hint(self):
        return "array"


class Dict(Ordered):
    def items(self):
        return [part for entry in self.used(self.value["entries_"]) for part in (entry["key"], entry["value"])]

    def display_hint(self):
        return "map"


printers = gdb.printing.RegexpCollectionPrettyPrinter("Kelvo")
printers.add_printer("Text", r"^TovakCoreLib::Text$", Text)
printers.add_printer("Ref", r"^TovakCoreLib::(Ref<.*>|detail::AnyRef)$", Ref)
printers.add_printer("List", r"^TovakCoreLib::List<.*>$", List)
printers.add_printer("Set", r"^TovakCoreLib::Set<.*>$", Set)
printers.add_printer("Dict", r"^TovakCoreLib::Dict<.*>$", Dict)
gdb.printing.register_pretty_printer(None, printers, replace=True)
gdb.execute("set print static-members off")
