/*
 * Checks the texts of the string table: whether they fit the labels that show them, whether needed
 * keys exist, which language a machine starts with, and how numbers and times are written. The
 * tests of fit build their layout once, then go through the languages and collect the labels whose
 * `isWhole` is false, so that one failure lists every cut text. The language and the loaded table
 * are static state. Setting `Language_` does not load any texts, so `Initialize` must follow each
 * switch before a text is read.
 */
extern alias home;
using System.Globalization;
using Gantry;
using K.Utils;
using RuneClash.Tutorial;
using Trellis;
using VelmoraS;

namespace RuneClash.Tests;

/// <summary>Tests the game's fourteen languages.</summary>
public sealed class LanguageTests : ScreenTest
{
    /// <summary>
    /// `none` is a member of the enum but has no texts to measure. A language that is added to the
    /// enum joins the tests of fit by itself.
    /// </summary>
    private static StringTable.enumLanguage[] Languages =>
        [.. Enum.GetValues<StringTable.enumLanguage>().Where(static language => language != StringTable.enumLanguage.none)];

    /// <summary>Texts that the layouts in `ui/` name by their keys must be shown in full in each language.</summary>
    [Fact]
    public void Texts_of_layouts_fit_in_every_language()
    {
        Transform stage = UiRoot.NewStage();
        List<(string Layout, UILocalizeEx Text)> texts = [];
        // Names without a blueprint and layouts without a keyed text are skipped, so only layouts
        // with something to measure are built. The ordinal order keeps the list of failures the
        // same from run to run.
        foreach (
            string layout in Assets
                .Names.Where(static name => name.StartsWith("ui/", StringComparison.Ordinal))
                .Order(StringComparer.Ordinal)
                .ToArray()
        )
            if (
                Assets.Load<Blueprint>(layout, mayMiss: true) is { } blueprint
                && blueprint.Root.All<UILocalizeEx>(true).Exists(static text => text.key != "")
            )
                texts.AddRange(
                    UiTree.Add(stage, blueprint).All<UILocalizeEx>(true).Where(static text => text.key != "").Select(text => (layout, text))
                );
        // Without this, the test would pass with nothing checked if no layout were found.
        Assert.NotEmpty(texts);
        // Parts of a layout may be hidden at first. Each text is switched on together with all its
        // parents up to the root, because one inactive parent is enough to hide it.
        foreach ((_, UILocalizeEx text) in texts)
            for (Transform? at = text.Transform; at != null; at = at.Parent)
                at.Obj.SetActive(true);
        Steps(1);
        // The anchors must be applied before the loop, since whether a text fits depends on the
        // final size of its label.
        UiRect.AnchorAll(stage);

        List<string> cut = [];
        foreach (StringTable.enumLanguage language in Languages)
        {
            StringTable.Language_ = language;
            StringTable.Initialize();
            foreach ((string layout, UILocalizeEx text) in texts)
            {
                // The same objects serve for all languages, so each text has to fetch its string
                // again after the table has changed.
                text.OnLocalize();
                if (text.Obj.Get<UILabel>() is { isWhole: false } label)
                    cut.Add($"{language} {layout}: {label.text}");
            }
        }
        Assert.True(cut.Count == 0, string.Join("\n", cut));
    }

    /// <summary>The goals are shown at the top left of the screen, with one line of the text for each star.</summary>
    [Fact]
    public void Goals_of_lessons_fit_in_every_language()
    {
        CardTrainingStarUI stars = UiTree.Add(UiRoot.NewStage(), Assets.Load<Blueprint>("ui/ingame/goals")!).Get<CardTrainingStarUI>()!;
        List<string> cut = [];
        foreach (StringTable.enumLanguage language in Languages)
        {
            StringTable.Language_ = language;
            StringTable.Initialize();
            // The keys come from the table that was just loaded, so this must stay after
            // `Initialize`.
            foreach (string key in StringTable.StringTable_!.Keys.Where(static key => key.EndsWith("_GOAL", StringComparison.Ordinal)))
            {
                stars.InitGoal(key);
                // `AddRange` reads the labels at once, before the next `InitGoal` overwrites them.
                // Goals of one key with equal texts give equal lines, which `Distinct` merges in
                // the message.
                cut.AddRange(stars.goals.Where(static goal => !goal.isWhole).Select(goal => $"{language} {key}: {goal.text}"));
            }
        }
        Assert.True(cut.Count == 0, string.Join("\n", cut.Distinct()));
    }

    /// <summary>The season pass shows only a few quests at a time, so all of them are tried here.</summary>
    [Fact]
    public void Quests_fit_in_every_language()
    {
        SceneObject wish = UiTree.Add(UiRoot.NewStage(), Assets.Load<Blueprint>("ui/LumenPass/quest")!);
        // The layout may hold several labels, and only `desc` gets the text of the quest. If it is
        // renamed, `words` is null and the first assignment below throws.
        UILabel words = wish.All<UILabel>(true).Find(static label => label.Obj.Name == "desc")!;
        List<string> cut = [];
        foreach (StringTable.enumLanguage language in Languages)
        {
            StringTable.Language_ = language;
            StringTable.Initialize();
            foreach (
                string key in StringTable.StringTable_!.Keys.Where(static key => key.StartsWith("QUEST_NAME_", StringComparison.Ordinal))
            )
            {
                // No values are filled in here, so a placeholder is measured as it is written.
                words.text = StringTable.Get(key);
                if (!words.isWhole)
                    cut.Add($"{language} {key}: {words.text}");
            }
        }
        Assert.True(cut.Count == 0, string.Join("\n", cut));
    }

    /// <summary>The content check requires texts for the rows of `letter.csv`. The server has other kinds of letters, too.</summary>
    [Fact]
    public void Each_kind_of_letter_has_a_title_and_a_text()
    {
        StringTable.Initialize();
        // Each public field of `Mailbox` must be a constant, because `GetRawConstantValue` throws
        // for others. A new kind is thus tested without a change here.
        object?[] kinds = [.. typeof(home::RuneClash.HomeServer.Mailbox).GetFields().Select(static kind => kind.GetRawConstantValue())];
        Assert.NotEmpty(kinds);
        Assert.All(
            kinds.SelectMany(static kind => new[] { $"TXT_MAIL_TITLE_{kind}", $"TXT_MAIL_DESC_{kind}" }),
            static key => Assert.True(StringTable.ContainKey(key), key)
        );
    }

    /// <summary>
    /// The choice has two steps: from the culture to a system language, then to a language of the
    /// game. Dutch and Arabic already become English in the first step.
    /// </summary>
    [Theory]
    [InlineData("ko-KR", Language.Korean, StringTable.enumLanguage.kr)]
    [InlineData("zh-CN", Language.SimplifiedChinese, StringTable.enumLanguage.cn)]
    [InlineData("zh-Hant-HK", Language.TraditionalChinese, StringTable.enumLanguage.tw)]
    [InlineData("pt-BR", Language.Portuguese, StringTable.enumLanguage.pt)]
    [InlineData("nl-NL", Language.English, StringTable.enumLanguage.en)]
    [InlineData("ar-EG", Language.English, StringTable.enumLanguage.en)]
    public void The_first_language_is_that_of_the_machine(string device, Language system, StringTable.enumLanguage chosen)
    {
        StringTable.LoadLanguageSupport();

        Assert.Equal(system, StringTable.GetSystemLanguage(CultureInfo.GetCultureInfo(device)));
        Assert.Equal(chosen, StringTable.GetDefaultLanguage(system));
    }

    [Fact]
    public void Texts_numbers_and_times_follow_the_language()
    {
        StringTable.Language_ = StringTable.enumLanguage.de;
        // The table is not loaded yet, so `Get` returns the key itself.
        Assert.Equal("BTN_CANCEL", StringTable.Get("BTN_CANCEL"));
        StringTable.Initialize();

        Assert.Equal(
            ("Abbrechen", "", "NO_SUCH_KEY"),
            (StringTable.Get("BTN_CANCEL"), StringTable.Get(""), StringTable.Get("NO_SUCH_KEY"))
        );
        // For an unknown key, the values are appended to it, separated by commas.
        Assert.Equal("NO_SUCH_KEY, 5, x", StringTable.GetFormat("NO_SUCH_KEY", 5, "x"));
        Assert.Equal("1.234.567", 1234567.ToCommaString());
        Assert.Equal("1,5/2", StringTable.GetFormat("COMMON_DATATYPE1", 1.5f, 2));
        // Only the two largest units are kept, so the 59 seconds are dropped.
        Assert.Equal("2\u00A0T. 3\u00A0Std.", TimeUtil.GetTwoTimeString(2 * 86400 + 3 * 3600 + 59));
        // Less than a minute is shown in seconds, although only minutes were asked for.
        Assert.Equal("59\u00A0Sek.", TimeUtil.GetTimeString(59, TimeUtil.TIME_STRING.Min));
        // The hours are requested but zero, so they are left out.
        Assert.Equal(
            "2\u00A0T. 5\u00A0Min.",
            TimeUtil.GetTimeString(2 * 86400 + 300, TimeUtil.TIME_STRING.Day | TimeUtil.TIME_STRING.Hour | TimeUtil.TIME_STRING.Min)
        );
        // 3725 is 3600 + 2 * 60 + 5. Here each part has two digits.
        Assert.Equal(
            "01 : 02 : 05",
            TimeUtil.GetTimeZero(3725, TimeUtil.TIME_STRING.Hour | TimeUtil.TIME_STRING.Min | TimeUtil.TIME_STRING.Sec)
        );
        Assert.Equal("vor 40\u00A0Min.", TimeUtil.GetTimeString(10000, 10000 - 2400));
        // A moment 2 seconds in the future counts as 0 seconds ago, not as a negative time.
        Assert.Equal("vor 0\u00A0Sek.", TimeUtil.GetTimeString(10000, 10002));
        Assert.EndsWith(" in 3\u00A0Std.", StringTable.GetFormat("TEAM_MSG_TICKET_USE_ACCEPT_LIMIT", TimeUtil.GetOneTimeString(3 * 3600)));
        Assert.Equal("Hm...", StringTable.GetFormat("TXT_PROFILE_POPUP_TITLE", "Hm..."));
        // a text with more placeholders than values must not stop the game
        Assert.Equal("{0}/{1}", StringTable.GetFormat("COMMON_DATATYPE1", 5));

        StringTable.Language_ = StringTable.enumLanguage.es;
        StringTable.Initialize();
        // 40 days are still one month, 60 are two, and Spanish has a different word for each case.
        Assert.Equal(
            ("hace 1 mes", "hace 2 meses"),
            (TimeUtil.GetAgoString(TimeSpan.FromDays(40)), TimeUtil.GetAgoString(TimeSpan.FromDays(60)))
        );
    }
}
