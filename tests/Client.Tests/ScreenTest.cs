using System.IO;
using Gantry;
using RuneClash.ContentTool;
using RuneClash.ContentTool.Packing;
using Trellis;

namespace RuneClash.Tests;

/// <summary>
/// Runs the game without a window and touches it as a player would. There is only one engine, so these tests run one after the other.
/// </summary>
[Collection("engine")]
public abstract class ScreenTest : IDisposable
{
    private static readonly Lazy<string> Packed = new(Pack);

    /// <summary>Data folder of the game. It is emptied before each test, so that no test finds the settings of another.</summary>
    private static readonly string Kept = OwnFolder.Make("tests");

    /// <summary>Folder with the packed content, which all tests share.</summary>
    internal static string PackedContent => Packed.Value;

    protected ScreenTest()
    {
        FreshGame.End();
        OwnFolder.Delete(Kept);
        Directory.CreateDirectory(Kept);
        (Folders.Assets, Folders.Data) = (Packed.Value, Kept);
        // otherwise the title screen would report problems with the files of an earlier test
        KeptFiles.Forget();
        Log.ToConsole = false;
        Sdk.HomePages.HasReader = null;
        Reopen();
    }

    private protected static void Reopen()
    {
        FreshGame.End();
        Engine.Reset();
        // `AtlasManager` would keep the atlases from before the reset, but layouts load them again. Sprites of the old and the new copy
        // can't share a draw call, and `DemoTests` counts these calls.
        MainSystem.AtlasManager.Clear();
        FreshGame.Begin();
    }

    /// <summary>Warnings and errors in the log.</summary>
    protected static string[] Complaints => [.. Log.Recent.Where(entry => entry.Kind is not LogKind.Info).Select(entry => entry.Message)];

    public void Dispose()
    {
        Dispose(true);
        GC.SuppressFinalize(this);
    }

    protected virtual void Dispose(bool disposing)
    {
        Engine.Reset();
        // remove handlers that still wait for a touch, because they would take the first one of the next test
        K.Utils.TrellisExtensions.ClearPressDelegate();
        K.Utils.TrellisExtensions.ClearClickDelegate();
    }

    protected static void Steps(int count)
    {
        for (int i = 0; i < count; i++)
            Engine.Step(1 / 30.0);
    }

    /// <summary>
    /// The first active object with this name that has a component. A path such as "done/content/label" leads on from there to an object
    /// below it.
    /// </summary>
    protected static SceneObject Find(string path)
    {
        string[] parts = path.Split('/', 2);
        SceneObject found = UiRoot
            .list.SelectMany(root => root.Obj.All<Component>())
            .Select(own => own.Obj)
            .First(own => own.Name == parts[0]);
        return parts.Length == 1 ? found : found.Transform.Find(parts[1])!.Obj;
    }

    protected static string TextOf(string path) => Find(path).Get<UILabel>()!.text;

    protected static void Tap(string path)
    {
        Finger.Tap(Find(path));
        Steps(3);
    }

    /// <summary>Begins to drag a card or an emoticon, and meanwhile scrolls its list with the mouse wheel.</summary>
    protected static void HoldWhileTheListTurns(SceneObject card)
    {
        Vec2 place = Finger.PlaceOf(card);
        Finger.Press(card);
        for (int i = 0; i < 6; i++)
        {
            Steps(1);
            Feed.Move(place += new Vec2(0, 8));
        }
        for (int i = 0; i < 12; i++)
        {
            Feed.Wheel(-1);
            Steps(3);
        }
    }

    /// <summary>Drags a card or an emoticon to another object.</summary>
    /// <param name="release">Ends the drag. null = drops the card or emoticon there.</param>
    protected static void Carry(SceneObject card, SceneObject to, Action? release = null)
    {
        Finger.Press(card);
        Steps(2);
        Vec2 from = Finger.PlaceOf(card);
        Vec2 end = Finger.PlaceOf(to);
        for (int i = 1; i <= 6; i++)
        {
            Feed.Move(Vec2.Lerp(from, end, i / 6f));
            Steps(1);
        }
        (release ?? Feed.Release)();
        Steps(3);
    }

    protected static void Type(string text)
    {
        Feed.Type(text);
        Steps(2);
    }

    private static string Pack()
    {
        string content = ContentFolder.FindRepositoryFolder("content");
        string packed = Path.Combine(Path.GetDirectoryName(content)!, "packed");
        // `./test` has packed the content for all of its processes.
        if (Environment.GetEnvironmentVariable("RUNECLASH_PACKED") == "1")
            return packed;
        Assert.Empty(new Packer(content, packed, PackCommand.Kinds).Run().Faults);
        return packed;
    }
}
