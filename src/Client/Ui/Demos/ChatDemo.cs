/*
 * Fills a scrolling chat with made-up messages and lets the user add his own. `Chat` puts the list
 * and an input field on a stage. `NewChat` builds the list, registers the two kinds of row and
 * hands over `Fill`, which the list calls with the index of a row it needs. `Fill` and the submit
 * handler take the same steps: `AllocSlot` for a row, `Show` for its content, then `AddSlot` with
 * its index.
 */
namespace RuneClash.Ui;

/// <summary>
/// A chat with a thousand messages of different lengths. Only those in or near the visible part of the list have objects.
/// </summary>
public static class ChatDemo
{
    private static readonly string[] Words =
    [
        "who",
        "still",
        "has",
        "a",
        "Thimble",
        "Watch",
        "to",
        "spare?",
        "I",
        "opened",
        "three",
        "chests",
        "and",
        "found",
        "nothing",
        "but",
        "moths.",
        "Well",
        "played,",
        "that",
        "last",
        "bell",
        "rang",
        "just",
        "in",
        "time.",
    ];

    private static readonly string[] Names = ["Tinder", "Maud of the Mill", "Quillon Reef", "Old Ashpan"];

    [Demo]
    public static void Chat()
    {
        WindowDemo.Speak();
        DemoStage stage = new();
        stage.Put("sheet", 800, 450, 1160, 840);
        SceneObject messages = UiTree.Add(stage.Transform, "messages");
        messages.Transform.LocalPosition = new(0, 65, 0);
        GUIMultipleScrollView chat = NewChat(messages.Transform, 1000, 650);
        InputField line = stage.Put("field_lines", 800, 790, 1080, 116).Get<InputField>()!;
        line.onReturnKey = InputField.ReturnKey.Submit;
        line.characterLimit = 100;
        line.defaultText = "Say something";
        line.onSubmit.Add(() =>
        {
            ChatOwn row = chat.AllocSlot<ChatOwn>()!;
            row.Show(line.value);
            Log.Info($"said: {line.value}");
            line.value = "";
            // Rows count from 0, so the count is the index just behind the last row.
            chat.AddSlot<ChatOwn>(row.Obj, chat.GetSlotsCount);
            chat.MoveToBottom();
        });
    }

    public static GUIMultipleScrollView NewChat(Transform parent, int count, int height = 780)
    {
        SceneObject list = UiTree.Add(parent, Assets.Load<Blueprint>("ui/common/mixed_list")!);
        list.Get<UIWidget>()!.Resize(1080, height);
        UiRect.AnchorAll(list.Transform);
        GUIMultipleScrollView chat = list.Below<GUIMultipleScrollView>()!;
        chat.Initialize();
        // Both kinds must be registered before `BeginScrollView`, since `Fill` asks `AllocSlot`
        // for them and uses the result without a null check.
        chat.RegistSlot<ChatOther>(Assets.Load<Blueprint>("demo/chat_other")!.Root);
        chat.RegistSlot<ChatOwn>(Assets.Load<Blueprint>("demo/chat_own")!.Root);
        chat.BeginScrollView(count, (index, atOnce, checks) => Fill(chat, index, atOnce, checks));
        return chat;
    }

    private static void Fill(GUIMultipleScrollView chat, int index, bool atOnce, bool checks)
    {
        // Depends only on the index, so a row that is filled again shows the same text. `index * 7
        // % 31` is 0 to 30, which makes 3 to 33 words. Index 0 takes the words at 0, 3 and 6: "1:
        // who a to".
        string text =
            $"{index + 1}: "
            + string.Join(' ', Enumerable.Range(0, 3 + index * 7 % 31).Select(place => Words[(index * 5 + place * 3) % Words.Length]));
        // Indexes 3, 7, 11 and so on are the player's own messages.
        if (index % 4 == 3)
        {
            ChatOwn row = chat.AllocSlot<ChatOwn>()!;
            row.Show(text);
            chat.AddSlot<ChatOwn>(row.Obj, index, atOnce, checks);
        }
        else
        {
            ChatOther row = chat.AllocSlot<ChatOther>()!;
            row.Show(Names[index % Names.Length], $"face_1{index % 5 + 1}01", text);
            chat.AddSlot<ChatOther>(row.Obj, index, atOnce, checks);
        }
    }
}

/// <summary>A message of the player.</summary>
public class ChatOwn : GUIScrollViewChildBase
{
    public UILabel? text;
    public UISprite? ground;

    /// <summary>
    /// The anchors are updated after the text, so that the ground fits the new message and not the
    /// one before.
    /// </summary>
    public void Show(string said)
    {
        text!.text = said;
        ground!.UpdateAnchors();
    }
}

/// <summary>A message of another player, with his name and picture.</summary>
public sealed class ChatOther : ChatOwn
{
    public UILabel? who;
    public UISprite? face;

    /// <summary>
    /// Ends in the inherited `Show`, so the ground is fitted here too.
    /// </summary>
    public void Show(string name, string picture, string said)
    {
        who!.text = name;
        face!.spriteName = picture;
        Show(said);
    }
}
