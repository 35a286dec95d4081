/*
 * Checks two ways to handle JSON: JsonFields, which converts between text and the public fields of
 * a class, and JsonTree, which reads any object into an ordered dictionary and writes it again.
 * Base, Record and Visitor are the classes that are read and written. Since Record has no
 * comparison of its own, results are mostly compared as text, written by ToJson. Text that can not
 * be read gives null, which ToJson writes as an empty string.
 */
using System;
using System.Collections.Generic;
using K;
using K.Logic;

namespace RuneClash.Logic.Tests.Foundation;

// Invalid texts are logged. Tests in this collection run alone, so no other test finds these errors in its log.
[Collection(OwnTablesCollection.Name)]
public class JsonFieldsTests
{
    public class Base
    {
        public int first = 1;
    }

    /// <summary>
    /// The start values differ from zero where possible, so a field that keeps its value can be
    /// told from one that was reset. The inherited field is written before the fields of this
    /// class.
    /// </summary>
    public class Record : Base
    {
        public string? text;
        public float ratio = 0.5f;
        public bool flag = true;
        public enumTeam team = enumTeam.Blue;
        public long big;
        public Vector3 place;
        public List<Base>? list;
        /// <summary>
        /// Starts as an empty list and not as null, so it appears in the text as []. Fields that
        /// are null are left out.
        /// </summary>
        public List<int> made = [];
        public int[]? array;
        public Record? inner;
        public Action? callback;

        /// <summary>
        /// This field, the property below and the delegate must neither be written nor read.
        /// </summary>
        [NonSerialized]
        public int hidden = 7;

        public int Computed => first;
    }

    /// <summary>
    /// In the third row the doubled backslash is an escaped backslash, so ud83d stays plain text.
    /// Then comes a single first half, which is replaced, followed by a complete pair, which must
    /// survive.
    /// </summary>
    [Theory]
    [InlineData("hi \\ud83d", "hi \ufffd")]
    [InlineData("\\ude00 hi", "\ufffd hi")]
    [InlineData("\\\\ud83d \\ud83d\\ud83d\\ude00", "\\ud83d \ufffd\ud83d\ude00")]
    public void Half_an_emoji_is_read_as_a_replacement_character(string written, string read)
    {
        // The number behind the text shows that reading goes on at the right place after a broken
        // character.
        string json = $"{{\"text\":\"{written}\",\"first\":3}}";
        Record record = JsonFields.FromJson<Record>(json)!;
        Assert.Equal((read, 3), (record.text, record.first));
        Assert.Equal(read, JsonTree.ParseObject(json)!["text"]);
        Assert.Equal(read, Assert.Single(JsonTree.ParseObject($"{{\"{written}\":1}}")!).Key);
    }

    [Fact]
    public void WhatIsWrittenReadsTheSame()
    {
        // Picks values that are easily damaged: quotes and a line break, a long that a double can
        // not hold exactly, a very small number, and NaN, which JSON does not have as a number and
        // which is written as text.
        Record record = new()
        {
            text = "말 \"x\"\n",
            ratio = 0.1f,
            big = long.MaxValue,
            place = new Vector3(1f, -2.5f, 1e-7f),
            list = [new Base { first = 3 }],
            array = [1, 2],
            inner = new Record { ratio = float.NaN },
        };
        const string Inner = """{"first":1,"ratio":"NaN","flag":true,"team":1,"big":0,"place":{"x":0,"y":0,"z":0},"made":[]}""";
        string json = JsonFields.ToJson(record);

        Assert.Equal(
            """{"first":1,"text":"말 \"x\"\n","ratio":0.1,"flag":true,"team":1,"big":9223372036854775807"""
                + ""","place":{"x":1,"y":-2.5,"z":1E-07},"list":[{"first":3}],"made":[],"array":[1,2],"inner":"""
                + Inner
                + "}",
            json
        );
        Assert.Equal(json, JsonFields.ToJson(JsonFields.FromJson<Record>(json)));
    }

    /// <summary>
    /// A value that does not fit leaves the field as it was: 1.5 for a long, 99999999999 for an
    /// int, or null for the list. In a list of numbers an unfit item becomes 0, so the others keep
    /// their places. 2.0 counts as a whole number, a trailing comma is accepted, and First is not
    /// first.
    /// </summary>
    [Theory]
    [InlineData(
        """{"first":2.0,"team":2,"place":{"y":3},"made":[4,"x",5.0],}""",
        """{"first":2,"ratio":0.5,"flag":true,"team":2,"big":0,"place":{"x":0,"y":3,"z":0},"made":[4,0,5]}"""
    )]
    [InlineData(
        """{"made":null,"list":{"a":[1,{}]},"text":{"b":1},"flag":1,"first":"9","unknown":[[{}]],"big":1.5,"array":[]}""",
        """{"first":1,"ratio":0.5,"flag":true,"team":1,"big":0,"place":{"x":0,"y":0,"z":0},"made":[],"array":[]}"""
    )]
    [InlineData(
        """{"First":5,"hidden":1,"callback":{},"Computed":3,"first":99999999999}""",
        """{"first":1,"ratio":0.5,"flag":true,"team":1,"big":0,"place":{"x":0,"y":0,"z":0},"made":[]}"""
    )]
    [InlineData("""{"first":1""", "")]
    [InlineData("""{"first":1} x""", "")]
    [InlineData("[1]", "")]
    [InlineData("", "")]
    [InlineData(null, "")]
    public void ValuesOfAWrongTypeAreIgnored(string? json, string expected) =>
        Assert.Equal(expected, JsonFields.ToJson(JsonFields.FromJson<Record>(json)));

    /// <summary>
    /// Hours is a property and not a field, so JsonFields would find nothing to write here without
    /// the conversion.
    /// </summary>
    private readonly record struct Alien(int Hours);

    private class Visitor
    {
        public Alien time;
    }

    [Fact]
    public void ATypeCanBeStoredAsAnotherType()
    {
        // The conversion is registered before the first use of Visitor. Two hours are written as
        // 120 minutes and read back as 120 / 60 = 2.
        JsonFields.StoreAs<Alien, int>(alien => alien.Hours * 60, minutes => new Alien(minutes / 60));
        string json = JsonFields.ToJson(new Visitor { time = new Alien(2) });
        Assert.Equal("""{"time":120}""", json);
        Assert.Equal(2, JsonFields.FromJson<Visitor>(json)!.time.Hours);
    }

    [Fact]
    public void OneMemberOfATextCanBeWrittenAlone()
    {
        // The members are not in alphabetical order, so the texts below also show that their order
        // is kept.
        OrderedDictionary<string, object?> reply = JsonTree.ParseObject("""{"b":{"z":1,"a":[true,null,"x\"",1.5]},"a":7}""")!;
        Assert.Equal("""{"z":1,"a":[true,null,"x\"",1.5]}""", JsonTree.Write(reply["b"]));
        Assert.Equal("""{"b": {"z": 1, "a": [true, null, "x\"", 1.5]}, "a": 7}""", JsonTree.Write(reply, spaced: true));
        Assert.Equal(["7", "True"], [JsonTree.ToText(reply["a"]), JsonTree.ToText(true)]);
        Assert.Null(JsonTree.ParseObject("[1]"));
        Assert.Null(JsonTree.ParseObject("{"));
        Assert.Null(JsonTree.ParseObject("{\"cut in an emoji \ud83d"));
        // This is 2 to the power of 53 plus 1, the first whole number that a double can not hold.
        // Read as a double, it would come back ending in 2.
        const string longId = """{"id":9007199254740993}""";
        Assert.Equal(longId, JsonTree.Write(JsonTree.ParseObject(longId)));
    }
}
