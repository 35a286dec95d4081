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
/// Checks that the components, members, references, assets, sprites and text keys in layouts exist. Also checks the moving objects of
/// boards, and the shakes of the camera. The game's own reader reads the layouts. It finds their assets in a temporary folder, in which
/// pictures, sounds and models are only empty files.
/// </summary>
internal sealed class LayoutCheck(ContentCheck check, string contentFolder)
{
    /// <summary>The engine has one state for the whole process, so only one check can run at a time.</summary>
    private static readonly object EngineLock = new();

    /// <summary>
    /// Assets that are missing because of faults in other files. Each entry is a name in quotation marks, or only its beginning:
    /// <c>"sound/</c> stands for all sounds. Messages that contain an entry are ignored, because the layout is not at fault.
    /// </summary>
    private readonly List<string> failedAssets = check.KnowsSounds ? [] : ["\"sound/"];

    public void Run()
    {
        lock (EngineLock)
            RunAlone();
    }

    private void RunAlone()
    {
        string[] layouts = [.. InterfaceContent.Folders.SelectMany(own => check.FilesBelow(own.Folder))];
        if (layouts.Length == 0)
            return;
        // Layouts can use components of the client, which are found only in loaded assemblies.
        Assembly.Load("RuneClash.Client");
        string assets = Directory.CreateTempSubdirectory("layouts").FullName;
        string former = Folders.Assets;
        bool wasLoud = Log.ToConsole;
        try
        {
            CreateAssets(assets);
            Folders.Assets = assets;
            Log.ToConsole = false;
            Engine.Reset();
            HashSet<DocumentFault> reported = [];
            foreach (string file in layouts)
                Check(file, reported);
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

    private void Check(string file, HashSet<DocumentFault> reported)
    {
        if (check.ReadDocument(file) is not { } root)
            return;
        CheckPaths(file, root);
        string text = check.ReadOrNull(file)!;
        string name = Path.ChangeExtension(AssetPathOf(file), null);
        List<DocumentFault> faults = [];
        SceneObject? template = DocumentCheck.Run(name, System.Text.Encoding.UTF8.GetBytes(text), faults);
        foreach (DocumentFault fault in faults)
            // Faults of a document that this layout uses are reported once, in that document.
            if (
                fault.Document == name
                && reported.Add(fault)
                && !failedAssets.Any(asset => fault.Message.Contains(asset, StringComparison.Ordinal))
            )
                check.Add(file, fault.Line, "", fault.Object, fault.Message);
        if (template == null)
            return;
        // A layout can insert another one and change the atlas and the sprite of a widget in it. If the new atlas could not be created, the
        // widget keeps the old one, in which the new sprite would seem to be missing.
        bool hasAtlases = !failedAssets.Any(asset => text.Contains(asset.Trim('"'), StringComparison.Ordinal));
        foreach (Component component in template.All<Component>(true))
        {
            if (hasAtlases)
                CheckSprites(file, text, component);
            CheckClips(file, text, component);
            CheckShader(file, text, component);
            if (KeyOf(component) is { Length: > 0 } key && !check.Texts.All.ContainsKey(key) && LineOf(text, key) is { } line)
                check.Add(file, line, "", key, "has no text in strings/en" + Nearest.Hint(key, check.Texts.All.Keys));
            if (
                component is ContentLock { _id: > 0 } contentLock
                && check.Tables["contentLock"] is { IsThere: true } locks
                && locks.Find(contentLock._id) == null
            )
                check.Add(file, 0, "_id", $"{contentLock._id}", "contentLock has no such row: this would stay locked forever");
            // the close button belongs to a frame that many windows use, and each window has to set its click event
            if (
                component is UIButton { Obj: { Name: "close", OwnActive: true }, onClick.Count: 0 }
                && template.Get<GUIWindowBase>() != null
            )
                check.Add(
                    file,
                    LineOf(text, "@ui/common/popup") ?? 1,
                    place: "",
                    "close",
                    "the window's close button does nothing; add \"close:UIButton.onClick\": [[\"#me.OnBack\"]]"
                );
        }
    }

    private void CheckSprites(string file, string text, Component component)
    {
        foreach ((UIWidget? widget, string sprite) in SpritesOf(component))
            if (sprite != "" && widget is UISprite { atlas: { } atlas } && !atlas.Has(sprite) && LineOf(text, sprite) is { } line)
                check.Add(
                    file,
                    line,
                    place: "",
                    sprite,
                    $"no such picture in {atlas.Obj.Name}" + Nearest.Hint(sprite, atlas.sprites.Select(own => own.name))
                );
    }

    private void CheckClips(string file, string text, Component component)
    {
        foreach ((ClipPlayer? player, string clip) in ClipsOf(component))
            // a ClipPlayer without clips can belong to a figure, whose model has the clips
            if (
                clip != ""
                && player is { Clips: [_, ..] clips }
                && !clips.Exists(own => own.Name == clip)
                && LineOf(text, clip) is { } line
            )
                check.Add(
                    file,
                    line,
                    place: "",
                    clip,
                    "no such clip in " + player.Obj.Name + Nearest.Hint(clip, clips.Select(static own => own.Name))
                );
    }

    private void CheckShader(string file, string text, Component component)
    {
        if (component is not KfxShaderController { shaderPropertyName: { Length: > 0 } property } controller)
            return;
        bool isMissing = controller.renderers_.Exists(renderer =>
            renderer?.SharedMaterials.Exists(material => !material.Has(Material.PropertyId(property))) == true
        );
        if (isMissing && LineOf(text, property) is { } line)
            check.Add(file, line, "", property, "the material has no such property");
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

    /// <summary>
    /// The text key that a component shows, or null. A <c>UILocalizeEx</c> without a key uses the text of its label as the key.
    /// </summary>
    private static string? KeyOf(Component component) =>
        component switch
        {
            UILocalizeEx { key: not "" } own => own.key,
            UILocalizeEx own => own.Obj.Get<UILabel>()?.text,
            GUIToolTipComponent { msg: not "" } own => own.msg,
            RankPlate own => own.M_GRADE_STRING,
            _ => null,
        };

    /// <summary>Checks the assets that layouts name in plain texts, such as films and preloaded layouts.</summary>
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

    /// <summary>Checks that everything that moves on a board or around it exists as a layout, figure or effect.</summary>
    private void CheckBoard(string file)
    {
        foreach (string list in (ReadOnlySpan<string>)["alive", "life"])
        foreach (DocNode thing in check.ReadDocument(file)?[list]?.Items ?? [])
            if (
                thing.Items is [{ IsText: true, Text: ['@', .. var path] } name, ..]
                && !Assets.Exists(path)
                && !failedAssets.Any(asset => path.StartsWith(asset.Trim('"'), StringComparison.Ordinal))
            )
                check.Add(file, name.Line, list, path, "there is no such asset" + Nearest.Hint(path, Assets.Names));
    }

    /// <summary>Finds shakes of the camera that neither the code nor a signal uses by name.</summary>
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
                check.Add(file, name.Line, "staticCurve_", name.Text, "nothing uses this shake");
    }

    /// <summary>Line of a value in quotation marks. null if the value comes from another document that the layout uses.</summary>
    private static int? LineOf(string text, string value)
    {
        int place = text.IndexOf($"\"{value}\"", StringComparison.Ordinal);
        return place < 0 ? null : text.AsSpan(0, place).Count('\n') + 1;
    }

    private void CreateAssets(string assets)
    {
        foreach (IContentKind kind in PackCommand.Kinds)
        {
            try
            {
                foreach (Product product in kind.Products(contentFolder))
                    CreateAsset(product, kind, Path.Combine(assets, product.Target));
            }
            catch (Exception error) when (error is ContentFault || check.Findings.Count > 0)
            {
                // other exceptions result from faults that were reported before
                if (error is ContentFault fault)
                    check.Add(fault);
                // The products of this kind that come after the faulty one are missing.
                if (kind is FigurineContent or PlaneTemplates)
                    failedAssets.AddRange(["\"maps/", "\"models/", "\"effects/"]);
            }
        }
    }

    private void CreateAsset(Product product, IContentKind kind, string path)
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
            failedAssets.Add($"\"{Path.ChangeExtension(product.Target, null)}\"");
            check.Add(fault);
        }
        catch (Exception error) when (error is not (OutOfMemoryException or IOException))
        {
            // One asset that can't be created must not end the check. Packing it fails, too, and names the error.
            failedAssets.Add($"\"{Path.ChangeExtension(product.Target, null)}\"");
        }
    }

    /// <summary>
    /// Writes only the names of the sprites, which is all that this check needs. To find their places in the atlas, all pictures would have
    /// to be drawn.
    /// </summary>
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
        (string folder, string assetFolder) = Array.Find(
            InterfaceContent.Folders,
            own => file.StartsWith(own.Folder + "/", StringComparison.Ordinal)
        );
        return assetFolder + file[(folder.Length + 1)..];
    }
}
