using System.IO;
using System.Text.Json;
using System.Text.RegularExpressions;
using RuneClash.ContentTool.Tables;

namespace RuneClash.ContentTool.Tests.Checks;

/// <summary>
/// Compares numbers in English texts with the tables and lessons, and numbers above 12 in translations with the English texts.
/// </summary>
public sealed partial class TextFactTests
{
    /// <summary>
    /// Smallest number that is looked for in English texts. Smaller ones are often written in another way, such as "a card".
    /// </summary>
    private const int LeastTold = 3;

    private static readonly string[] Words = "zero one two three four five six seven eight nine ten eleven twelve".Split(' ');

    private readonly string content = ContentFolder.FindRepositoryFolder("content");
    private readonly TableSet tables = new(static name => RealContent.Read($"tables/{name}.csv"));

    [Fact]
    public void The_numbers_in_texts_are_those_of_the_tables()
    {
        StringTexts english = TextsOf(Translation.Source);
        // the key of a text, and the numbers that it must contain
        (string Key, int[] Numbers)[] facts =
        [
            .. tables["quest"].Rows.Select(static quest => (quest["NAME"], new[] { quest.Int("CLEAR_COUNT") })),
            .. tables["selection"]
                .Rows.Select(ticket =>
                    (
                        ticket["DESC"],
                        tables["selection_group"]
                            .Rows.Where(row => row.Int("GROUP_ID") == ticket.Id)
                            .Select(static row => row.Int("REWARD_COUNT"))
                            .Distinct()
                            .ToArray()
                    )
                ),
            // The text says how many steps follow the first one. REWARD_TYPE 1 leaves out the bonus steps at the end of the season pass.
            .. tables["pass_reward"]
                .Rows.Where(static step => step.Int("REWARD_TYPE") == 1)
                .GroupBy(static step => step.Int("GROUP_ID"))
                .Select(static season => ("TXT_LUMENPASS_UPGRADE_BENEFIT1_2", new[] { season.Count() - 1 })),
            // titles without digits write their number as a word, or have none
            .. tables["letter"]
                .Rows.Select(static letter => ($"TXT_MAIL_TITLE_{letter.Id}", new[] { letter.Int("VALUE") }))
                .Where(letter => Digits(english.Get(letter.Item1)).Any()),
            .. tables["training_config_data"].Rows.Select(board => ($"LESSON_{board.Id}_GOAL", TimesOf(board))),
        ];
        List<string> wrong =
        [
            .. from fact in facts
            from number in fact.Numbers
            where number >= LeastTold && !NumbersIn(english.Get(fact.Key)).Contains(number)
            select $"{fact.Key} should say {number}: {english.Get(fact.Key)}",
        ];
        foreach (string language in StringTexts.Languages(content))
        {
            StringTexts translated = TextsOf(language);
            wrong.AddRange(
                from text in english.All
                let own = translated.Get(text.Key)
                where own != text.Key
                from number in Digits(text.Value).Except(Digits(own))
                where number >= Words.Length
                select $"{language}: {text.Key} should say {number}: {own}"
            );
        }
        Assert.True(facts.Length > 0 && wrong.Count == 0, string.Join('\n', wrong));
    }

    /// <summary>French puts a space before these marks. An ordinary one would let a line begin with the mark.</summary>
    [Fact]
    public void French_marks_stay_on_the_line_of_their_word() =>
        Assert.Empty(TextsOf("fr").All.Where(static text => LooseMark().IsMatch(text.Value)).Select(static text => text.Key));

    /// <summary>
    /// The time limits in seconds for the stars of a training. Many scripts also have a trigger one second before BASIC_TIME, which ends
    /// the battle. It is no limit for a star, so it is left out.
    /// </summary>
    private int[] TimesOf(Sheet.Row board)
    {
        using JsonDocument script = JsonDocument.Parse(File.ReadAllText(Path.Combine(content, "lessons", board["SCRIPT"])));
        return
        [
            .. script
                .RootElement.GetProperty("trigger")
                .EnumerateArray()
                .Where(static trigger => trigger.GetProperty("type").GetInt32() == (int)K.Logic.BT.BT_TriggerTypes.GameTime)
                .Select(static trigger => trigger.GetProperty("param1").GetInt32())
                .Where(time => time < board.Int("BASIC_TIME") - 1),
        ];
    }

    private StringTexts TextsOf(string language) =>
        new(Directory.GetFiles(Path.Combine(content, "strings", language), "*.csv").Select(File.ReadAllText));

    private static IEnumerable<int> NumbersIn(string text) =>
        Digits(text)
            .Concat(
                Word()
                    .Matches(text.ToLowerInvariant())
                    .Select(static word => word.Value == "thirty" ? 30 : Array.IndexOf(Words, word.Value))
            );

    private static IEnumerable<int> Digits(string text) =>
        Number()
            .Matches(Place().Replace(text, ""))
            .Select(static number => int.Parse(Separator().Replace(number.Value, ""), System.Globalization.CultureInfo.InvariantCulture));

    [GeneratedRegex("« | [:;!?%»]")]
    private static partial Regex LooseMark();

    [GeneratedRegex(@"\{[^}]*\}")]
    private static partial Regex Place();

    [GeneratedRegex(@"\d{1,3}([.,\s]\d{3})+(?!\d)|\d+")]
    private static partial Regex Number();

    [GeneratedRegex(@"[.,\s]")]
    private static partial Regex Separator();

    [GeneratedRegex("[a-z]+")]
    private static partial Regex Word();
}
