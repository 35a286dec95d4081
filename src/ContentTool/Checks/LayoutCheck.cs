using System.IO;
using System.Reflection;
using System.Text.Json;
using Gantry;
using RuneClash.Battle;
using RuneClash.ContentTool.Art;
using RuneClash.ContentTool.Figurines;
using RuneClash.ContentTool.Packing;
using RuneClash.ContentTool.Views;
using RuneClash.Lobby;
using RuneClash.Media;
using RuneClash.Ui;
using Trellis;

namespace RuneClash.ContentTool.Checks;

/// <summary>
/// Every component, member, reference, asset, sprite and string key in a layout exists. The game's own reader judges them,
/// over a folder in which documents are whole and all other assets are only names.
/// </summary>
internal sealed class LayoutCheck(ContentCheck check, string contentFolder)
{
    /// <summary>The engine is one for the whole process.</summary>
    private static readonly object Turn = new();

    /// <summary>How complaints name assets whose own texts are wrong: layouts that use them have no fault.</summary>
    private readonly List<string> unmade = check.KnowsSounds ? [] : ["\"sound/"];

    public void Run()
    {
        lock (Turn)
            RunAlone();
    }

    private void RunAlone()
    {
        string[] layouts = [.. InterfaceContent.Rooms.SelectMany(room => check.FilesBelow(room.Room))];
        if (layouts.Length == 0)
            return;
        // Screens are components too, and documents may name any of them.
        Assembly.Load("RuneClash.Client");
        string assets = Directory.CreateTempSubdirectory("layouts").FullName;
        string former = Folders.Assets;
        bool wasLoud = Log.ToConsole;
        try
        {
            Lay(assets);
            Folders.Assets = assets;
            Log.ToConsole = false;
            Engine.Reset();
            HashSet<DocumentFault> told = [];
            foreach (string file in layouts)
                Check(file, told);
            CheckShakes();
            foreach (string file in check.FilesOf("models/maps", "*.json"))
                CheckBoard(file);
        }
        finally
        {
            Engine.Reset();
            Folders.Assets = former;
            Log.ToConsole = wasLoud;
            Directory.Delete(assets, true);
        }
    }

    private void Check(string file, HashSet<DocumentFault> told)
    {
        if (check.ReadDocument(file) is not { } root)
            return;
        CheckPaths(file, root);
        string text = check.ReadOrNull(file)!;
        string name = Path.ChangeExtension(AssetPathOf(file), null);
        List<DocumentFault> faults = [];
        SceneObject? template = DocumentCheck.Run(name, System.Text.Encoding.UTF8.GetBytes(text), faults);
        foreach (DocumentFault fault in faults)
            // A fault in a document that is used here is told once, where it lies.
            if (fault.Document == name && told.Add(fault) && !unmade.Any(asset => fault.Message.Contains(asset, StringComparison.Ordinal)))
                check.Add(file, fault.Line, "", fault.Object, fault.Message);
        if (template == null)
            return;
        // where an atlas could not be made, a widget still has the one that it would have left
        bool hasAtlases = !unmade.Any(asset => text.Contains(asset.Trim('"'), StringComparison.Ordinal));
        foreach (Component component in template.All<Component>(true))
        {
            foreach ((UIWidget? shown, string sprite) in SpritesOf(component))
                if (
                    hasAtlases
                    && sprite != ""
                    && shown is UISprite { atlas: { } atlas }
                    && !atlas.Has(sprite)
                    && LineOf(text, sprite) is { } line
                )
                    check.Add(
                        file,
                        line,
                        "",
                        sprite,
                        $"no such picture in {atlas.Obj.Name}" + Nearest.Hint(sprite, atlas.sprites.Select(own => own.name))
                    );
            foreach ((ClipPlayer? player, string clip) in ClipsOf(component))
                // those of figures come from their models
                if (
                    clip != ""
                    && player is { Clips: [_, ..] clips }
                    && !clips.Exists(own => own.Name == clip)
                    && LineOf(text, clip) is { } played
                )
                    check.Add(
                        file,
                        played,
                        "",
                        clip,
                        "no such clip in " + player.Obj.Name + Nearest.Hint(clip, clips.Select(static own => own.Name))
                    );
            if (
                component is KfxShaderController { shaderPropertyName: { Length: > 0 } property } painter
                && painter.renderers_.Exists(own =>
                    own?.SharedMaterials.Exists(material => !material.Has(Material.PropertyId(property))) == true
                )
                && LineOf(text, property) is { } painted
            )
                check.Add(file, painted, "", property, "the material has nothing of this name");
            if (KeyOf(component) is { Length: > 0 } key && !check.Texts.All.ContainsKey(key) && LineOf(text, key) is { } place)
                check.Add(file, place, "", key, "has no text in strings/en" + Nearest.Hint(key, check.Texts.All.Keys));
            if (
                component is ContentLock { _id: > 0 } door
                && check.Tables["contentLock"] is { IsThere: true } ways
                && ways.Find(door._id) == null
            )
                check.Add(file, 0, "_id", $"{door._id}", "contentLock has no such row: this would stay locked for ever");
            // part of a frame that many windows use: each says itself what it does
            if (
                component is UIButton { Obj: { Name: "close", OwnActive: true }, onClick.Count: 0 }
                && template.Get<GUIWindowBase>() != null
            )
                check.Add(
                    file,
                    LineOf(text, "@ui/common/popup") ?? 1,
                    "",
                    "close",
                    "the window's cross does nothing: \"close:UIButton.onClick\": [[\"#me.OnBack\"]]"
                );
        }
    }

    private static IEnumerable<(UIWidget?, string)> SpritesOf(Component component) =>
        component switch
        {
            UISprite own => [(own, own.spriteName)],
            UIButton own => [(own.tinted ?? own.Obj.Get<UIWidget>(), own.normalSprite)],
            Toggle own =>
            [
                (own.sprite, own.onSprite),
                (own.sprite, own.offSprite),
                (own.sprite, own.overSprite),
                (own.sprite, own.disabledSprite),
            ],
            InputField own => [(own.frame, own.normalFrame), (own.frame, own.focusFrame), (own.frame, own.errorFrame)],
            Slider own => [(own.thumb, own.pressedThumb)],
            _ => [],
        };

    private static IEnumerable<(ClipPlayer?, string)> ClipsOf(Component component) =>
        component switch
        {
            ClipPlayer own => [(own, own.Default)],
            InGameAlert own =>
            [
                (own.mainAniComponent, own.mainAniClip),
                (own.suddenAniComponent, own.suddenAniClip),
                (own.manaAniComponent, own.manaAniClip),
            ],
            PopupNickCreate own => own._aniNameArr.Select(entry => (own._popupAni, entry.aniName)),
            _ => [],
        };

    /// <summary>A localised widget names its text, or bears the name as its text.</summary>
    private static string? KeyOf(Component component) =>
        component switch
        {
            UILocalizeEx { key: not "" } own => own.key,
            UILocalizeEx own => own.Obj.Get<UILabel>()?.text,
            GUIToolTipComponent { msg: not "" } own => own.msg,
            RankPlate own => own.M_GRADE_STRING,
            _ => null,
        };

    /// <summary>Films, rooms and windows that are read ahead are named as plain texts.</summary>
    private void CheckPaths(string file, DocNode node)
    {
        if (
            node.IsText
            && (node.Text.StartsWith("films/", StringComparison.Ordinal) || node.Text.StartsWith("ui/", StringComparison.Ordinal))
            && !Assets.Exists(node.Text)
        )
            check.Add(file, node.Line, "", node.Text, "there is no such file" + Nearest.Hint(node.Text, Assets.Names));
        foreach (DocNode below in node.Items.Concat(node.Members.Select(static member => member.Value)))
            CheckPaths(file, below);
    }

    /// <summary>What lives on a board and round it is a layout, a figure or an effect.</summary>
    private void CheckBoard(string file)
    {
        foreach (string list in (ReadOnlySpan<string>)["alive", "life"])
        foreach (DocNode thing in check.ReadDocument(file)?[list]?.Items ?? [])
            if (
                thing.Items is [{ IsText: true, Text: ['@', .. var path] } name, ..]
                && !Assets.Exists(path)
                && !unmade.Any(asset => path.StartsWith(asset.Trim('"'), StringComparison.Ordinal))
            )
                check.Add(file, name.Line, list, path, "there is nothing of this name" + Nearest.Hint(path, Assets.Names));
    }

    /// <summary>Blows, falls and endings ask for their shake of the camera by its name.</summary>
    private void CheckShakes()
    {
        const string file = "layouts/game/GameConfiguration.json";
        if (!check.Has(file))
            return;
        HashSet<string> asked =
        [
            .. WindowList.ReadWords(typeof(LayoutCheck).Assembly),
            .. WindowList.ReadWords(typeof(GameConfigAsset).Assembly),
        ];
        string signals = string.Concat(check.FilesOf("signals", "*.json").Select(check.ReadOrNull));
        foreach (DocNode shake in check.ReadDocument(file)?["GameConfigAsset"]?["staticCurve_"]?.Items ?? [])
            if (
                shake["animationCurveName"] is { } name
                && !asked.Contains(name.Text)
                && !signals.Contains($"\"{name.Text}\"", StringComparison.Ordinal)
            )
                check.Add(file, name.Line, "staticCurve_", name.Text, "nobody asks for this shake");
    }

    /// <summary>None when the value comes from a document that is used here.</summary>
    private static int? LineOf(string text, string value)
    {
        int place = text.IndexOf($"\"{value}\"", StringComparison.Ordinal);
        return place < 0 ? null : text.AsSpan(0, place).Count('\n') + 1;
    }

    private void Lay(string assets)
    {
        foreach (IContentKind kind in PackCommand.Kinds)
        {
            try
            {
                foreach (Product product in kind.Products(contentFolder))
                    Lay(product, kind, Path.Combine(assets, product.Target));
            }
            catch (Exception error) when (error is ContentFault || check.Findings.Count > 0)
            {
                // any other was told where it lies
                if (error is ContentFault fault)
                    check.Add(fault);
                // what comes after it is not laid
                if (kind is FigurineContent or PlaneTemplates)
                    unmade.AddRange(["\"maps/", "\"models/", "\"effects/"]);
            }
        }
    }

    private void Lay(Product product, IContentKind kind, string path)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using FileStream to = File.Create(path);
        if (kind is not (InterfaceContent or ArtContent) || !product.Target.EndsWith(".json", StringComparison.Ordinal))
            return;
        try
        {
            if (kind is ArtContent)
                WriteNames(product, to);
            else
                product.Make(to);
        }
        catch (ContentFault fault)
        {
            unmade.Add($"\"{Path.ChangeExtension(product.Target, null)}\"");
            check.Add(fault);
        }
        catch (Exception error) when (error is not (OutOfMemoryException or IOException))
        {
            // A drawing that breaks off in its middle: it was told where it lies.
            unmade.Add($"\"{Path.ChangeExtension(product.Target, null)}\"");
        }
    }

    /// <summary>A layout names what an atlas holds. Where it lies on the page, only drawing each of them would tell.</summary>
    private static void WriteNames(Product atlas, Stream to) =>
        JsonSerializer.Serialize(
            to,
            new
            {
                name = Path.GetFileNameWithoutExtension(atlas.Target),
                Atlas = new { sprites = atlas.Sources.Select(static file => new { name = ArtSprite.Read(file).Name }) },
            }
        );

    private static string AssetPathOf(string file)
    {
        (string room, string assetFolder) = Array.Find(
            InterfaceContent.Rooms,
            own => file.StartsWith(own.Room + "/", StringComparison.Ordinal)
        );
        return assetFolder + file[(room.Length + 1)..];
    }
}
