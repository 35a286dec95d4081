/*
 * Checks that UILocalizeEx turns a key into the text of a label, the default text of an input
 * field or the sprite of a button. The constructor puts a small dictionary behind the static
 * UILocalizeEx.Texts, and Dispose takes it away again. The tests build their objects below one
 * stage and compare what they show with what the dictionary holds.
 */
using Gantry;

namespace Trellis.Tests;

public sealed class TextKeyTests : EngineTest, IDisposable
{
    private readonly Transform stage;

    public TextKeyTests()
    {
        Folders.Assets = ContentFolder();
        stage = UiRoot.NewStage();
        Dictionary<string, string> texts = new()
        {
            ["BTN_OK"] = "Fine",
            ["HINT"] = "Your name",
            ["SIGN"] = "btn_ok_nor",
            ["EMPTY"] = "",
        };
        // GetValueOrDefault gives null for an unknown key but "" for EMPTY, so these two cases
        // stay distinct.
        UILocalizeEx.Texts = texts.GetValueOrDefault;
    }

    void IDisposable.Dispose()
    {
        UILocalizeEx.Texts = null;
        // Calls the inherited method, not itself: an explicit interface implementation can't be
        // reached by its simple name.
        Dispose();
    }

    [Theory]
    [InlineData("BTN_OK", "", "Fine")]
    [InlineData("old", "BTN_OK", "Fine")]
    [InlineData("old", "EMPTY", "old")]
    [InlineData("", "", "")]
    public void A_label_shows_the_text_of_its_key(string written, string key, string shown)
    {
        UILabel label = Label(stage, written, key);
        Assert.Equal(shown, label.text);
        // A copy of the label still knows the key, although it shows the text.
        UILocalizeEx.Texts = _ => "Gut";
        SceneObject copy = Engine.Copy(label.Obj, stage);
        // Only the row with neither text nor key stays empty. The EMPTY row now shows "Gut", since
        // the new lookup answers any key.
        Assert.Equal(written + key == "" ? "" : "Gut", copy.Get<UILabel>()!.text);
    }

    [Fact]
    public void A_key_without_text_shows_itself_and_is_logged_once()
    {
        Assert.Equal("BTN_KO", Label(stage, "BTN_KO", "").text);
        Assert.Equal("BTN_KO", Label(stage, "BTN_KO", "").text);
        Assert.Contains("BTN_KO", Assert.Single(Complaints));
    }

    [Fact]
    public void A_field_gets_the_text_as_its_default_text_and_a_button_keeps_its_translated_sprite()
    {
        InputField field = UiTree.Add(stage, "field").Add<InputField>();
        field.label = Label(field.Transform, "", "");
        UILocalizeEx hint = field.label.Obj.Get<UILocalizeEx>()!;
        hint.key = "HINT";
        // The label became active with an empty key, so the new key needs this call.
        hint.OnLocalize();
        Assert.Equal(("Your name", ""), (field.defaultText, field.value));

        SceneObject obj = UiTree.Add(stage, "button");
        UISprite sprite = obj.Add<UISprite>();
        UIButton button = obj.Add<UIButton>();
        obj.Add<UILocalizeEx>().key = "SIGN";
        obj.Get<UILocalizeEx>()!.OnLocalize();
        button.ShowState(UIButton.State.Pressed, true);
        Assert.Equal(("btn_ok_nor", "btn_ok_nor"), (button.normalSprite, sprite.spriteName));
    }

    private static UILabel Label(Transform parent, string text, string key)
    {
        SceneObject obj = UiTree.Add(parent, "label");
        obj.SetActive(false);
        UILabel label = obj.Add<UILabel>();
        label.text = text;
        obj.Add<UILocalizeEx>().key = key;
        // Text and key are set before this, because the tests read the result straight afterwards,
        // without running a frame.
        obj.SetActive(true);
        return label;
    }
}
