using System.Diagnostics;
using Gantry.Device;
using Gantry.Drawing;

namespace Gantry;

/// <summary>
/// Draws each frame through a graphics device: all cameras in their order. The 3D world is drawn into a picture of its own, which may have
/// another size than the window. The interface is drawn directly to the window, or to the texture of its camera.
/// </summary>
public sealed class SceneRenderer : IRenderer, IDisposable
{
    /// <summary>Size in pixels of <see cref="sheet"/>.</summary>
    private const int SheetWidth = 512;
    private const int SheetHeight = 1024;

    /// <summary>
    /// Width of the outlines around figures, in half pixels of the window. With more than 1080 rows, the outlines grow with the window.
    /// Their colour shows the side of a figure, so they must be visible from afar.
    /// </summary>
    private const float Line = 3.2f;

    /// <summary>
    /// Width of the outlines when edges are smoothed afterwards, which makes lines thinner. In the unit of <see cref="Line"/>.
    /// </summary>
    private const float LineSoftened = 4.3f;

    /// <summary>Width of the outlines in the interface, in the unit of <see cref="Line"/>.</summary>
    private const float LineInInterface = 5;

    /// <summary>
    /// From this number of figures on, small ones are drawn with the lowest level of detail if there is no graphics chip.
    /// </summary>
    private const int Crowd = 32;

    /// <summary>
    /// Darkens the 3D picture towards its edges. The corners lose half of this share of their brightness, see finish.frag.
    /// </summary>
    private const float Vignette = 0.55f;

    /// <summary>Factor that makes the colours of the world richer.</summary>
    private const float Saturation = 1.10f;

    private readonly IGraphicsDevice device;
    private readonly FigurePainter figures;
    private readonly SceneryPainter scenery;
    private readonly ScreenPainter screen;
    private readonly QuadPainter quads;
    private readonly LoosePainter loose;
    private readonly InterfacePainter panels;

    /// <summary>The shadows of figures, as seen from above.</summary>
    private readonly TargetHandle sheet;
    private BloomPainter? bloom;

    /// <summary>An empty shadow map, for worlds without scenery.</summary>
    private readonly TargetHandle daylight;
    private readonly Seen seen = new();

    /// <summary>The camera and its view for which <see cref="sheet"/> was last drawn.</summary>
    private (SceneCamera? Camera, Mat4 ToPicture) shadowed;

    /// <summary>The frame in which <see cref="sheet"/> was last drawn.</summary>
    private int shadowedAt;

    /// <summary>Seconds that it took to draw the last frame.</summary>
    private double drawing;

    private readonly Dictionary<SceneCamera, Kept> kept = [];

    /// <summary>The picture into which the world of a camera is drawn, and what is kept from frame to frame.</summary>
    private sealed class Kept
    {
        public TargetHandle World;
        public SceneryPicture? Scenery;
        public Traces? Traces;
        public readonly Fineness Fineness = new();

        /// <summary>The scenery did not have to be drawn again in the last frame.</summary>
        public bool IsSettled;

        /// <summary><see cref="World"/> shows the scenery wherever nothing else was drawn.</summary>
        public bool IsLaid;

        /// <summary>Without a graphics chip: the frame in which the figures in an interface were last drawn.</summary>
        public int DrawnAt;

        /// <summary>Hash of the ids and world matrices of these figures in that frame.</summary>
        public int Places;
    }

    public SceneRenderer(IGraphicsDevice device)
    {
        this.device = device;
        screen = new ScreenPainter(device);
        figures = new FigurePainter(device);
        scenery = new SceneryPainter(device, screen);
        quads = new QuadPainter(device);
        loose = new LoosePainter(quads);
        panels = new InterfacePainter(quads, loose);
        sheet = device.MakeTarget(SheetWidth, SheetHeight, TargetKind.Grey);
        daylight = device.MakeTarget(4, 4, TargetKind.Depth);
        device.UseTarget(daylight);
        device.Clear(Color.Clear);
    }

    /// <summary>
    /// Factor for the resolution of the 3D picture. More than 1 makes edges smoother. 0 = <see cref="Fineness"/> chooses the resolution.
    /// </summary>
    public float Oversize { get; set; }

    /// <summary><see cref="Draw"/> does nothing. For runs that need only a later picture.</summary>
    public bool IsIdle { get; set; }

    /// <summary>Called once with the next finished picture: width, height, and pixels from the top row down, red first.</summary>
    public Action<int, int, byte[]>? Capture { get; set; }

    public void Draw()
    {
        if (IsIdle)
            return;
        long start = Stopwatch.GetTimestamp();
        FreeForgotten();
        TargetHandle window = new(0, Display.Width, Display.Height, 0, 0);
        bool isEmpty = true;
        quads.BeginFrame();
        foreach (Texture picture in Behind.Wanted)
            TakeBehind(picture);
        Behind.Wanted.Clear();
        IReadOnlyList<SceneCamera> cameras = SceneCamera.Live;
        // A blurred picture that covers the window hides everything that is drawn before it. `covering` is the last camera with such a
        // picture, `cover` the `QuadRun` that shows it; −1 = none.
        int covering = cameras.Count - 1;
        int cover = -1;
        for (; covering >= 0; covering--)
        {
            cover = InterfacePainter.FindCover(cameras[covering]);
            if (cover >= 0)
                break;
        }
        for (int i = 0; i < cameras.Count; i++)
        {
            SceneCamera camera = cameras[i];
            TargetHandle to = camera.Target.IsAlive() ? camera.Target.TargetOn(device) : window;
            if (i < covering && to.Id == 0)
                continue;
            seen.Look(camera.Layers);
            // 3D figures can stand in an interface, too
            bool hasWorld = !camera.Orthographic || seen.Figures.Count > 0;
            bool isFirst = isEmpty && to.Id == 0;
            if (isFirst)
            {
                isEmpty = false;
                if (hasWorld && !Covers(camera))
                    Empty(window);
            }
            if (hasWorld && i != covering)
                DrawWorld(camera, to);
            if (camera.Orthographic)
                DrawFlat(camera, to, hasWorld, isFirst, i == covering ? cover : 0);
        }
        if (isEmpty)
            Empty(window);
        if (Capture is { } capture)
        {
            Capture = null;
            capture(window.Width, window.Height, device.ReadTarget(window));
        }
        device.Show();
        drawing = double.Max(Stopwatch.GetElapsedTime(start).TotalSeconds, device.Aside);
    }

    /// <summary>
    /// Takes a blurred picture of what lies behind a window, see <see cref="Behind"/>. Draws everything up to the widget that shows the
    /// picture.
    /// </summary>
    private void TakeBehind(Texture picture)
    {
        TargetHandle whole = device.MakeTarget(Display.Width, Display.Height, TargetKind.ColorAndDepth);
        device.UseTarget(whole);
        device.Clear(Color.Black);
        IReadOnlyList<SceneCamera> cameras = SceneCamera.Live;
        bool isReached = false;
        for (int i = 0; i < cameras.Count && !isReached; i++)
        {
            SceneCamera camera = cameras[i];
            if (camera.Target.IsAlive())
                continue;
            seen.Look(camera.Layers);
            bool hasWorld = !camera.Orthographic || seen.Figures.Count > 0;
            if (hasWorld)
                DrawWorld(camera, whole);
            if (!camera.Orthographic)
                continue;
            device.UseTarget(whole);
            if (hasWorld)
                seen.Look(0);
            isReached = panels.Paint(camera, seen, whole, until: picture);
        }
        (bloom ??= new BloomPainter(device, screen)).Soften(whole, picture.TargetOn(device));
        picture.Refilled();
        device.FreeTarget(whole);
        device.Hurry();
    }

    private void Empty(in TargetHandle window)
    {
        device.UseTarget(window);
        device.Clear(Color.Black);
    }

    /// <summary>Whether the world of that camera is opaque, so that nothing drawn before shows through.</summary>
    private bool Covers(SceneCamera camera) => camera.ClearsColor && (seen.Still.Count > 0 || camera.ClearColor.A >= 1);

    /// <param name="cover">Index of the first <see cref="QuadRun"/> that is drawn. It hides the earlier ones.</param>
    private void DrawFlat(SceneCamera camera, in TargetHandle to, bool isOverWorld, bool isFirst, int cover)
    {
        device.UseTarget(to);
        Color? ground = null;
        if (isOverWorld)
            seen.Look(0);
        else if (to.Id != 0 || camera.ClearsColor && camera.ClearColor.A > 0)
            ground = camera.ClearColor;
        else if (isFirst)
            ground = Color.Black;
        panels.Paint(camera, seen, to, ground, cover);
    }

    private void DrawWorld(SceneCamera camera, in TargetHandle to)
    {
        bool plain = Display.Quality == Quality.Low;
        Kept pictures = PicturesOf(camera);
        int asked = Display.SceneHeight > 0 ? Math.Min(Display.SceneHeight, to.Height) : to.Height;
        double? lastDrawing = pictures.IsSettled ? drawing : null;
        int height =
            Oversize > 0
                ? (int)(asked * Oversize)
                : pictures.Fineness.Next(asked, to.Height, device.IsSoftware, camera.Orthographic, lastDrawing);
        height = Math.Max(1, height);
        int width = Math.Max(1, height * to.Width / to.Height);
        if (pictures.World.Width != width || pictures.World.Height != height)
        {
            device.FreeTarget(pictures.World);
            pictures.World = device.MakeTarget(width, height, TargetKind.ColorAndDepth);
            pictures.DrawnAt = 0;
        }
        if (device.IsSoftware && Clock.IsLive && camera.Orthographic && seen.Still.Count == 0 && CanShowLastFrame(pictures))
        {
            Finish(camera, to, pictures, isSoftened: false);
            return;
        }

        View view = View.Of(camera, width, height);
        view.IsCrowded = seen.Figures.Count >= Crowd;
        seen.SortNearFirst(view.Eye);
        SceneryPicture? ground = seen.Still.Count > 0 ? pictures.Scenery ??= new SceneryPicture(device, scenery) : null;
        pictures.IsSettled = ground?.Update(seen.Still, view, width, height, camera.ClearColor) != true;
        (TargetHandle shadows, Mat4 toShadows) = ground == null ? (daylight, Mat4.Identity) : (ground.Shadows, ground.ToShadows);
        Traces traces = pictures.Traces ??= new Traces(device);
        traces.Clear(isNew: !pictures.IsLaid || !pictures.IsSettled);
        pictures.IsLaid = ground != null;
        bool hasShadows = !plain && ground != null;
        bool isSoftened = hasShadows && height <= to.Height && to.Id == 0;
        int age = hasShadows ? AgeOfShadows(camera, view, pictures.IsSettled) : 0;

        // On the window outlines have the same width at any size of the world's picture.
        float line =
            camera.Orthographic ? LineInInterface
            : isSoftened ? LineSoftened
            : Line;
        Vec2 lineWidth = new Vec2((float)height / width, 1) * line / Math.Clamp(to.Height, 360, 1080);
        figures.Gather(seen.Figures, new Throng.Scene(view, lineWidth, !plain, age > 1, new Vec2(SheetWidth, SheetHeight)));
        if (age > 1)
            figures.PaintShadows(view, sheet);
        device.Hurry();

        traces.Add(seen.Figures, view, lineWidth, hasShadows ? ground : null);
        loose.Gather(seen, camera, view, traces);
        traces.Settle();
        // `Dim` prepares the new shadows for the ground. At an age above 2 it is called before the ground is drawn. At age 2 it is called
        // afterwards, so the ground doesn't wait for it and shows the new shadows from the next frame on.
        if (age > 2)
            screen.Dim(ground!, traces, sheet, view);
        device.UseTarget(pictures.World);
        if (ground == null)
            device.Clear(camera.ClearsColor ? camera.ClearColor : Color.Clear);
        else
            screen.Lay(ground, traces);
        figures.PaintBodies(view, shadows, toShadows, opaque: true);
        device.Hurry();
        if (age == 2)
        {
            screen.Dim(ground!, traces, sheet, view);
            device.UseTarget(pictures.World);
        }
        if (!plain)
            figures.PaintLines(view, lineWidth);
        // Effects on the ground are drawn after the figures, which hide many of them. Hidden pixels take no time.
        loose.PaintGround(view);
        figures.PaintBodies(view, shadows, toShadows, opaque: false);
        loose.PaintAir(seen, view);
        Finish(camera, to, pictures, isSoftened);
    }

    /// <summary>
    /// Whether the figures in an interface can be shown as in the last frame. They are large and detailed, so without a graphics chip they
    /// take long to draw. So they are drawn only in every second frame, unless a figure was moved or turned.
    /// </summary>
    private bool CanShowLastFrame(Kept pictures)
    {
        HashCode places = new();
        foreach (MeshView figure in seen.Figures)
        {
            places.Add(figure.ObjectId);
            places.Add(figure.Transform.Matrix);
        }
        int now = places.ToHashCode();
        bool isSame = pictures.DrawnAt == Clock.Frame - 1 && pictures.Places == now;
        if (!isSame)
            (pictures.DrawnAt, pictures.Places) = (Clock.Frame, now);
        return isSame;
    }

    /// <summary>Copies the finished picture of a world to the window or texture that shows it, with its image effects.</summary>
    private void Finish(SceneCamera camera, in TargetHandle to, Kept pictures, bool isSoftened)
    {
        Traces traces = pictures.Traces!;
        SceneryPicture? ground = seen.Still.Count > 0 ? pictures.Scenery : null;
        TargetHandle shine =
            Display.Quality == Quality.High && camera.Obj.Get<Bloom>() is { IsLive: true } bright
                ? (bloom ??= new BloomPainter(device, screen)).Paint(pictures.World, bright)
                : default;
        device.UseTarget(to);
        bool covers = Covers(camera);
        float saturation = camera.Obj.Get<ColorCorrection>() is { IsLive: true } correction ? correction.Saturation : 1;
        ScreenPainter.Tone tone = new(ground != null ? Vignette : 0, saturation * Saturation, covers);
        Lens? lens = camera.Obj.Get<Lens>() is { IsLive: true } held ? held : null;
        bool hasBackground = ground != null || camera.ClearsColor && camera.ClearColor.A > 0;
        // The first way smooths the edges of figures on scenery. The second copies only the parts where something was drawn, which saves
        // time without a graphics chip. The third copies the whole picture.
        if (isSoftened && covers && lens == null)
            screen.Finish(pictures.World, to, shine, tone, traces, shine.Id == 0 ? ground!.Finished(screen, to, tone) : default);
        else if (device.IsSoftware && !hasBackground && to.Id == 0 && shine.Id == 0 && lens == null)
            screen.Finish(pictures.World, to, tone, traces);
        else
            screen.Finish(pictures.World, to, shine, tone, lens);
        device.Hurry();
    }

    /// <summary>
    /// Finds out whether the shadows of figures have to be drawn again. Without a graphics chip that takes long, so while the camera rests
    /// they are drawn only in every second frame. Nobody notices the delay.
    /// </summary>
    /// <returns>
    /// Age of the last shadows in frames. Up to 1 = they are still used, more = they have to be drawn again. It is
    /// <see cref="int.MaxValue"/> with a graphics chip, and when the camera or the scenery has changed.
    /// </returns>
    private int AgeOfShadows(SceneCamera camera, in View view, bool isSettled)
    {
        (SceneCamera?, Mat4) now = (camera, view.ToPicture);
        int age = device.IsSoftware && isSettled && now == shadowed ? Clock.Frame - shadowedAt : int.MaxValue;
        if (age > 1)
            (shadowed, shadowedAt) = (now, Clock.Frame);
        return age;
    }

    private Kept PicturesOf(SceneCamera camera)
    {
        if (!kept.TryGetValue(camera, out Kept? pictures))
            kept[camera] = pictures = new Kept();
        return pictures;
    }

    /// <summary>Frees the pictures of cameras that were destroyed.</summary>
    private void FreeForgotten()
    {
        foreach ((SceneCamera camera, Kept pictures) in kept)
        {
            if (camera.IsAlive())
                continue;
            Free(pictures);
            kept.Remove(camera);
        }
    }

    private void Free(Kept pictures)
    {
        pictures.Scenery?.Dispose();
        pictures.Traces?.Dispose();
        device.FreeTarget(pictures.World);
    }

    public void Dispose()
    {
        foreach (Kept pictures in kept.Values)
            Free(pictures);
        bloom?.Dispose();
        figures.Dispose();
        panels.Dispose();
        device.FreeTarget(sheet);
        device.FreeTarget(daylight);
        device.Dispose();
    }
}
