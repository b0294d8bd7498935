/*
 * Checks how JsonText turns an object with inherited, private, enum, vector and dictionary fields
 * into text and back. One test compares with an exact string, one reads loosely formed input, and
 * one expects a JsonException. They share Derived, on whose field order and defaults the expected
 * values rest.
 */
using System.Text.Json;

namespace Lumo.Engine.Tests;

public class JsonTextTests
{
    /// <summary>
    /// 9007199254740993 is 2^53 + 1, which a double cannot hold, so a number that went through
    /// double would come back changed. The delegate field handler has no entry here.
    /// </summary>
    const string Written =
        """{"id":9007199254740993,"_secret":"a\t好/","kind":"Two","odd":"7","at":[1,0.1,-2],"""
        + """
        "tint":{"r":1,"g":0,"b":0.5,"a":1},"next":null,"map":{"m_keys":["a"],"m_values":[[1,2]]}}
        """;

    enum Kind { One, Two }

    [Fact]
    public void Every_field_is_written_in_order_and_reads_back()
    {
        var record = new Derived
        {
            id = 9007199254740993,
            kind = Kind.Two,
            odd = (Kind)7,
            at = new(1, 0.1f, -2),
            tint = new(1, 0, 0.5f, 1),
            map = new() { ["a"] = new(1, 2) }
        };
        record.Keep("a\t好/");

        Assert.Equal(Written, JsonText.Write(record));
        // The object form is read and then written in the default form, so the reader has to take
        // both forms of a vector.
        Assert.Equal(Written, JsonText.Write(JsonText.Read<Derived>(JsonText.Write(record, JsonForm.Objects))));
        Assert.Contains("""{"x":1,"y":0.1,"z":-2}""", JsonText.Write(record, JsonForm.Objects));
    }

    [Theory]
    [InlineData("""{"kind":1}""")]
    [InlineData("""{"kind":"1","ID":3,}""")]
    [InlineData("""{"unknown":{"a":[1,],},"kind":"Two"}""")]
    public void Reading_is_lenient_about_forms_and_keeps_what_is_absent(string text)
    {
        var record = JsonText.Read<Derived>(text)!;
        // "ID" differs from id in case and is not matched, so id keeps the -1 of its initializer.
        Assert.Equal((Kind.Two, -1), (record.kind, record.id));
    }

    [Theory]
    [InlineData("")]
    [InlineData("""{"id":1""")]
    [InlineData("""{"id":"x"}""")]
    [InlineData("""{"kind":"Three"}""")]
    [InlineData("""{"kind":true}""")]
    [InlineData("""{"at":["x"]}""")]
    public void Unreadable_text_throws(string text) =>
        Assert.ThrowsAny<JsonException>(() => JsonText.Read<Derived>(text));

    class Base
    {
        public long id = -1;
        string? _secret;

        public string Keep(string secret) => _secret ??= secret;
    }

    class Derived : Base
    {
        public Kind kind, odd;
        public Vector3 at;
        public Color tint;
        public Derived? next;
        public PairMap<string, Vector2>? map;
        public Action? handler = () => { };
    }
}
