/*
 * Fills a value from XML by walking its Kind together with the parsed tree. ReadXml parses the
 * text and starts Reader at the root element, whose name is not checked. Element then sends number
 * parts, lists, records and scalars to their own handling, which comes back to it for children. An
 * unreadable scalar or a missing field doesn't stop the reading, so a false result can leave the
 * value partly filled.
 */
#include "runtime/text/number_parts.hpp"
#include "runtime/text/stored_fields.hpp"
#include "runtime/text/xml.hpp"
#include "runtime/text/xml_scalars.hpp"

#include <fmt/format.h>
#include <pugixml.hpp>

namespace rt {

namespace {

constexpr int kDeepest = 100; // records may hold lists of themselves; texts may be hostile

// A CDATA section splits the text into parts, so "a", a section with "b", and "c" give "abc".
std::string TextOf(pugi::xml_node element) {
    std::string text;
    for (pugi::xml_node part : element)
        if (part.type() == pugi::node_pcdata || part.type() == pugi::node_cdata)
            text += part.value();
    return text;
}

bool IsNil(pugi::xml_node element) {
    return element.attribute("xsi:nil").as_bool();
}

// Reads what is there; the first fault is kept.
class Reader {
public:
    explicit Reader(XmlFields fields) : fields_(fields) {}
    std::string error;

    void Element(pugi::xml_node element, const Kind& kind, void* value, const char* itemName = nullptr) {
        // A nil element leaves the value as it was.
        if (IsNil(element))
            return;
        if (auto parts = PartsOf(kind, value)) {
            for (std::size_t i = 0; i < parts->names.size(); ++i)
                if (auto part = element.child(std::string(1, parts->names[i]).c_str()))
                    Element(part, KindOf<float>(), parts->values + i);
        } else if (kind.of == Kind::Of::List || kind.of == Kind::Of::Array) {
            List(element, kind, value, itemName ? itemName : XmlTypeName(*kind.element));
        } else if (kind.of == Kind::Of::Record) {
            Record(element, *kind.record(), value);
        } else {
            Scalar(TextOf(element), kind, value, element.name());
        }
    }

private:
    void Record(pugi::xml_node element, const rt::Record& record, void* owner) {
        // Only records are counted, as a kind can contain itself only through one. 100 nested
        // records are read, the 101st isn't.
        if (++depth_ > kDeepest) {
            error = "nested too deeply";
        } else {
            ForStoredFields(record, [&](const Field& field, const char* name, const FieldRule& rule) {
                const Kind& kind = field.kind();
                if (kind.of == Kind::Of::Reference)
                    return;
                // A field with the attribute rule is looked for among the attributes only: a child
                // element of the same name does not stand in for it, nor an attribute for a child.
                if (rule.elementText)
                    Scalar(TextOf(element), kind, field.at(owner), name);
                else if (auto attribute = element.attribute(name); rule.attribute && attribute)
                    Scalar(attribute.value(), kind, field.at(owner), name);
                else if (auto child = element.child(name); !rule.attribute && child)
                    Element(child, kind, field.at(owner), rule.itemName);
                else if (fields_ == XmlFields::Whole && error.empty())
                    error = fmt::format("{}: {} is missing", element.name(), name);
            });
        }
        --depth_;
    }

    void List(pugi::xml_node element, const Kind& kind, void* value, const std::string& itemName) {
        const auto items = element.children(itemName.c_str());
        // Without resize the size is fixed: items fill the entries in order, further items are
        // dropped, and entries without an item keep their values.
        if (kind.resize) {
            kind.resize(value, 0); // entries start from their defaults
            kind.resize(value, static_cast<std::size_t>(std::distance(items.begin(), items.end())));
        }
        std::size_t i = 0;
        for (pugi::xml_node item : items)
            if (i < kind.size(value))
                Element(item, *kind.element, kind.at(value, i++));
    }

    void Scalar(std::string_view text, const Kind& kind, void* value, const char* place) {
        if (!ReadXmlScalar(text, kind, value) && error.empty())
            error = fmt::format("{}: \"{}\" is no {}", place, text.substr(0, 40), kind.type);
    }

    XmlFields fields_;
    int depth_ = 0;
};

} // namespace

bool ReadXml(std::string_view text, const Kind& kind, void* value, std::string* error, XmlFields fields) {
    // parse_ws_pcdata keeps texts made of blanks alone. The conversions of line ends and of blanks
    // in attributes are left off, so a stored CR or tab arrives as it was.
    constexpr unsigned exactTexts = pugi::parse_cdata | pugi::parse_escapes | pugi::parse_ws_pcdata;
    pugi::xml_document document;
    // The declaration names the encoding of the text in memory; the bytes are always UTF-8.
    auto parsed = document.load_buffer(text.data(), text.size(), exactTexts, pugi::encoding_utf8);
    Reader reader(fields);
    if (!parsed)
        reader.error = fmt::format("{} at byte {}", parsed.description(), parsed.offset);
    else if (!document.document_element() || IsNil(document.document_element()))
        reader.error = "nothing stored";
    else
        reader.Element(document.document_element(), kind, value);
    // Written on success too, so an old message in it is cleared.
    if (error)
        *error = reader.error;
    return reader.error.empty();
}

} // namespace rt
