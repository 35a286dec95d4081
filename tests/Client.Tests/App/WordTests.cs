using K.Utils;
using Orvick;

namespace RuneClash.Tests;

/// <summary>Texts that the game checks or parses, such as names, chat messages and links.</summary>
public sealed class WordTests : ScreenTest
{
    private static readonly BanWordData Words = Make();

    [Theory]
    [InlineData("Ab 1", NickInputResult.Ok)]
    [InlineData("몽실이", NickInputResult.Ok)]
    [InlineData("奈々", NickInputResult.Ok)]
    [InlineData("ジョー", NickInputResult.Ok)]
    [InlineData("Ab  1", NickInputResult.Fail_Badword)]
    [InlineData(" Ab", NickInputResult.Fail_Badword)]
    [InlineData("O'Neil", NickInputResult.Fail_Badword)]
    [InlineData("ㄱㄴㄷ", NickInputResult.Fail_Badword)]
    [InlineData("myADMINname", NickInputResult.Fail_Badword)]
    [InlineData("A", NickInputResult.Fail_Length)]
    [InlineData("몽실이몽실이몽", NickInputResult.Fail_Length)]
    public void Names(string name, NickInputResult expected) => Assert.Equal(expected, Words.Validate(name, 2, 12));

    [Theory]
    [InlineData("a DARNation", "a ****ation")]
    [InlineData("cat concat", "*** concat")]
    // The search for a word ends where it is found inside a longer one. So the second "cat" stays visible, too.
    [InlineData("concat cat", "concat cat")]
    [InlineData("bad cat!", "bad ***!")]
    [InlineData("** *", "** *")]
    public void Chat(string said, string shown)
    {
        StringTable.Language_ = StringTable.enumLanguage.en;
        Assert.Equal(shown, Words.Filter(said));
    }

    /// <summary>
    /// Some forbidden words are parts of harmless ones, so they must match whole words. In languages without spaces that is impossible.
    /// </summary>
    [Theory]
    [InlineData(StringTable.enumLanguage.en, "Shit, Hancock of Scunthorpe", "****, Hancock of Scunthorpe")]
    [InlineData(StringTable.enumLanguage.de, "Du Schlampe an der Tischlampe", "Du ******** an der Tischlampe")]
    [InlineData(StringTable.enumLanguage.tw, "你這王八蛋", "你這***")]
    public void Each_language_has_lists_of_its_own(StringTable.enumLanguage language, string said, string shown)
    {
        StringTable.Language_ = language;
        BanWordData.Initialize();
        Assert.Equal(shown, BanWordData.Instance.Filter(said));
    }

    [Fact]
    public void Links()
    {
        Assert.Equal(
            new ShareLink.ParseFriendInvite("77", "a b"),
            ShareLink.ParseLink("https://x.example/friend?cmd=friend&tag=77&token=a%20b&ln=ko")
        );
        Assert.Equal(new ShareLink.ParseFriendTeam("", "t"), ShareLink.ParseLink("x://h?cmd=team&token=t"));
        Assert.Null(ShareLink.ParseLink("https://x.example/?tag=77"));
    }

    [Theory]
    [InlineData("2.10.7", 210007)]
    [InlineData("", -1)]
    [InlineData("1.2", 0)]
    [InlineData("1.x.2", 0)]
    public void Versions(string version, int expected) => Assert.Equal(expected, SysInfo.GetVersionToInt(version));

    [Theory]
    [InlineData("phone x", "any", 3)]
    [InlineData("other", "Adreno (TM) 640", 2)]
    [InlineData("other", "Mali-G76", 1)]
    [InlineData("other", "unknown", -1)]
    public void Profiles_of_devices_build_on_each_other(string model, string chip, float quality)
    {
        DeviceProfileManager profiles = new();
        // `base=` names the profile that is extended. The first two extend each other, which must not cause an endless loop.
        profiles.LoadFromText(
            "; classes\n"
                + "[base]\nbase=adreno 6xx\nvar=quality=1\n"
                + "[adreno 6xx]\nbase=base\nvar=quality=2\n"
                + "[mali-g7x]\nbase=base\n"
                + "[phone x]\nvar=quality=3\n"
        );
        profiles.SelectProfile(model, chip, 50);

        Assert.Equal(quality, profiles.GetVariable("quality", -1));
    }

    [Fact]
    public void Captions_follow_the_film()
    {
        SamiParser captions = new();
        // `Start` is a time in milliseconds, `Class` stands for the language, and `&nbsp;` hides the caption.
        captions.Parse(
            "<SYNC Start=1000><P Class=ENCC>\r\nHello<br>you\r\n"
                + "<SYNC Start=1000><P Class=KRCC>안녕\r\n"
                + "<SYNC Start=3000><P Class=ENCC>&nbsp;\r\n",
            StringTable.enumLanguage.en,
            StringTable.enumLanguage.en
        );

        Assert.Equal(
            ["", "Hello\nyou", "Hello\nyou", "", ""],
            [captions.Seek(0.5), captions.Seek(1), captions.Seek(2.9), captions.Seek(3), captions.Seek(0.5)]
        );
    }

    private static BanWordData Make()
    {
        BanWordData words = new();
        words.AddWord(BanWordType.Id, "admin");
        // `*` and the space are no words, so `AddWord` must skip them
        words.AddWord(BanWordType.Chat_LogicA, "darn", "*", " ");
        words.AddWord(BanWordType.Chat_LogicB, "cat");
        return words;
    }
}
