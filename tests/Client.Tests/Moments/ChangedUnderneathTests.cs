using System.Reflection;
using Gantry;
using Trellis;
using Xunit.Abstractions;

namespace RuneClash.Tests.Moments;

/// <summary>
/// A list can change while the player presses one of its rows, or while he thinks about a question. The press must then do nothing, and the
/// answer must do what the question said, or nothing. This is tried in the demos of the lobby's windows.
/// </summary>
public sealed class ChangedUnderneathTests(ITestOutputHelper output) : ScreenTest
{
    /// <summary>Frames until a window is open.</summary>
    private const int Arrival = 30;

    /// <summary>Frames until a press has taken effect.</summary>
    private const int Answering = 8;
    private const BindingFlags Own = BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public | BindingFlags.DeclaredOnly;

    private static readonly FieldInfo Fill = typeof(UIReuseScrollView).GetField("fill", Own)!;

    private readonly HashSet<string> tried = [];
    private readonly List<string> wrong = [];
    private readonly HeldLine line = new();
    private int rows;
    private int questions;

    [Fact]
    public void A_press_or_an_answer_never_applies_to_data_that_has_changed_meanwhile()
    {
        foreach ((string name, Action demo) in LobbyWindows.All)
            if (Enter(demo))
                Ask(name, demo, !HoldRows(name));
        output.WriteLine($"{rows} rows and {questions} questions were tried");
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
        Assert.True(rows > 150 && questions > 30);
    }

    protected override void Dispose(bool disposing)
    {
        line.Dispose();
        base.Dispose(disposing);
    }

    /// <summary>
    /// Presses buttons in the rows of lists. Before a button is released, each row gets the data of the next one, as when a row above was
    /// removed. The release must then do nothing.
    /// </summary>
    /// <returns>Whether any button was pressed.</returns>
    private bool HoldRows(string name)
    {
        int before = rows;
        foreach (UIReuseScrollView list in Lists().Where(list => list.ItemCount > 1 && tried.Add(list.Obj.Path)))
        {
            UIReuseScrollView.ChangeIndexDelegate fill = (UIReuseScrollView.ChangeIndexDelegate)Fill.GetValue(list)!;
            foreach (UIListItem item in list.mList.ToArray())
            {
                if (Buttons(item.Target!).FirstOrDefault() is not { } held)
                    continue;
                rows++;
                void Hear(SceneObject? pressed) =>
                    wrong.Add($"{name}: {held.Path} was released on another row's data, but counted as a press");
                Finger.Press(held);
                Steps(1);
                UICamera.onClick.Add(Hear);
                Fill.SetValue(list, (UIReuseScrollView.ChangeIndexDelegate)((row, index) => fill(row, (index + 1) % list.ItemCount)));
                list.Refresh();
                Feed.Release();
                Steps(1);
                UICamera.onClick.Remove(Hear);
                Fill.SetValue(list, fill);
                list.Refresh();
            }
        }
        return rows > before;
    }

    /// <summary>
    /// Presses the buttons of the window in front. If one opens another window (a question), also presses the buttons there (answers). If
    /// an answer sends a request, asks the question again, exchanges the data in the windows behind it, and gives the same answer. The game
    /// must then send the same request or none.
    /// </summary>
    /// <param name="isFresh">Whether the demo was just opened and nothing was touched yet.</param>
    private void Ask(string name, Action demo, bool isFresh)
    {
        foreach (string button in Buttons(Front!.Obj).Select(static own => own.Path).Where(tried.Add).ToArray())
        {
            bool isOpen = Open(button);
            string[] answers = isOpen ? [.. Buttons(Front!.Obj).Select(static own => own.Path)] : [];
            foreach (string answer in answers.Where(answer => tried.Add($"{button} {answer}")))
            {
                if (!isOpen && !Open(button))
                    break;
                GUIWindow question = Front!;
                string asked = Press(answer);
                isOpen = asked == "" && Front == question;
                if (asked == "" || !Open(button))
                    continue;
                questions++;
                Turn();
                if (Press(answer) is { Length: > 0 } changed && changed != asked)
                    wrong.Add($"{name}: {answer}, after {button}, has requested {changed} instead of {asked}");
            }
        }

        bool Open(string button)
        {
            if (!isFresh)
                Enter(demo);
            GUIWindow[] before = [.. Windows()];
            (GUIWindow? front, string words) = (Front, Words());
            string asked = Press(button);
            isFresh = asked == "" && Front == front && Words() == words;
            return asked == ""
                && MainSystem.SceneBase_ is SceneLobby
                && Front is not (null or GUIWindow_MainUI) and { } now
                && !before.Contains(now);
        }
    }

    /// <returns>The requests that were sent.</returns>
    private string Press(string path)
    {
        if (Front is not { } window || Buttons(window.Obj).FirstOrDefault(own => own.Path == path) is not { } button)
            return "";
        Finger.Tap(button);
        Steps(Answering);
        return line.TakeRequests();
    }

    /// <summary>
    /// Exchanges data in the windows behind the one in front, between components of the same type, such as the rows of a list.
    /// </summary>
    private static void Turn()
    {
        foreach (GUIWindow window in Windows().Where(static window => window != Front))
        foreach (
            Component[] same in window
                .Obj.All<Component>(true)
                .Where(static part => part is not (GUIWindow or GUIWindowBase))
                .GroupBy(static part => part.GetType())
                .Select(static same => same.ToArray())
        )
            for (Type type = same[0].GetType(); type.Assembly == typeof(MainSystem).Assembly; type = type.BaseType!)
                foreach (FieldInfo field in type.GetFields(Own).Where(static field => !field.IsInitOnly && IsData(field.FieldType)))
                {
                    object?[] values = [.. same.Select(field.GetValue)];
                    for (int i = 0; i < same.Length; i++)
                        field.SetValue(same[i], values[(i + 1) % same.Length]);
                }
    }

    /// <summary>Whether fields of this type can be exchanged. Those that refer to parts of the screen can't.</summary>
    private static bool IsData(Type type) =>
        type.IsArray
            ? IsData(type.GetElementType()!)
            : type.Assembly != typeof(SceneObject).Assembly
                && type.Assembly != typeof(UIWidget).Assembly
                && !type.IsAssignableTo(typeof(Component))
                && Array.TrueForAll(type.GetGenericArguments(), IsData);

    /// <summary>Opens a demo with a connection that sends nothing.</summary>
    /// <returns>false if no window of the lobby is open.</returns>
    private bool Enter(Action demo)
    {
        FreshGame.Enter();
        demo();
        Steps(Arrival);
        if (!MainSystem.wasCreated || MainSystem.SceneBase_ is not SceneLobby || Front == null)
            return false;
        line.Hold();
        foreach (UIReuseScrollView list in Lists())
            list.Refresh();
        return true;
    }

    private static GUIWindow? Front => MainSystem.GUIMgr.GetLastWindow();

    private static string Words() => string.Join('\n', Front?.Obj.All<UILabel>().Select(static label => label.text) ?? []);

    private static IEnumerable<GUIWindow> Windows() => MainSystem.GUIMgr.Obj.All<GUIWindow>().Where(static window => window.IsVisible());

    private static UIReuseScrollView[] Lists() => [.. UiRoot.list.SelectMany(static root => root.Obj.All<UIReuseScrollView>())];

    private static IEnumerable<SceneObject> Buttons(SceneObject within) =>
        within.All<IOnClick>().Select(static part => ((Component)part).Obj).Distinct().Where(UICamera.IsWithinReach);
}
