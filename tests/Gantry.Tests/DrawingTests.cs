/*
 * Checks drawing, effects, models, pictures and materials without a screen. `BlindDevice` counts
 * draw calls, triangles and depth clears, so most drawing tests read a counter, step the engine
 * and look at the difference. The device has to be given to a `SceneRenderer`, and that to
 * `Engine.Renderer`, before the steps that are measured. Files are made on the spot by
 * `WriteAsset`, with `MakeFigure` and `WritePicture` for their content, and then loaded by name.
 * Other tests need no renderer and examine rows, particle times or material values directly.
 */
using System.IO;
using System.Reflection;
using System.Text;
using Gantry.Device;
using Gantry.Drawing;
using SkiaSharp;

namespace Gantry.Tests;

public sealed class DrawingTests : EngineTest
{
    /// <summary>
    /// `MakeFigure` derives its corners, objects and part list from this number, so they stay in
    /// step. It needs at least 2, because the part for enemies is the one at index 1, and the clip
    /// moves object 4.
    /// </summary>
    private const int Parts = 12;

    /// <param name="fewest">
    /// Smallest number of draw calls in a frame. With a graphics chip there are two for each figure, one for its body and one for its
    /// outline. There is no scenery, so there are no shadows. Without a graphics chip small figures are drawn together.
    /// </param>
    [Theory]
    [InlineData(false, 200, 230)]
    [InlineData(true, 10, 60)]
    public void A_steady_frame_of_a_hundred_figures_allocates_nothing(bool isSoftware, int fewest, int most)
    {
        BlindDevice device = new() { IsSoftware = isSoftware };
        using SceneRenderer renderer = new(device);
        Engine.Renderer = renderer;
        WriteAsset("figure.model", to => ModelFile.Write(to, MakeFigure()));
        WriteAsset(
            "glow.effect",
            to =>
                Effect.Write(
                    to,
                    new Effect
                    {
                        Loops = true,
                        Layers =
                        [
                            new EffectLayer
                            {
                                Count = 8,
                                Life = new Vec2(0.5f),
                                Size = Vec2.One,
                                Alpha = 1,
                                From = EffectShape.Ring,
                            },
                        ],
                        Paints =
                        [
                            [Vec3.One],
                        ],
                    }
                )
        );
        WriteAsset("effects/sprites.png", WritePicture);
        SceneCamera camera = Engine.New("camera").Add<SceneCamera>();
        camera.Transform.Position = new Vec3(0, 10, -40);
        Blueprint template = Assets.Load<Blueprint>("figure")!;
        // The remainder and the whole quotient place the figures on a grid of 10 by 10: figure 37
        // stands at X 7, Z 3.
        for (int i = 0; i < 100; i++)
        {
            SceneObject figure = Engine.Copy(template, new Vec3(i % 10, 0, i / 10), Quat.Identity);
            figure.Get<ClipPlayer>()!.Play("idle");
            // The first twenty figures also get an effect and a line, so these are covered by the
            // check for allocations. With a graphics chip they must fit into the 30 draw calls
            // between 200 and 230.
            if (i < 20)
                figure.Add<Particles>().Effect = Assets.Load<Effect>("glow");
            if (i < 20)
                figure.Add<LineStrip>().Count = 2;
        }
        // Buffers and caches that are filled once get their memory in these frames, before the
        // count begins.
        Steps(60);
        int drawn = device.Draws;

        // The counter covers the current thread only, so memory that other threads allocate isn't
        // seen here.
        long before = GC.GetAllocatedBytesForCurrentThread();
        Steps(100);
        long allocated = GC.GetAllocatedBytesForCurrentThread() - before;

        Assert.Empty(Complaints);
        Assert.Equal(0, allocated);
        // This is the average of 100 frames, rounded down by the integer division. The 60 frames
        // before are left out because `drawn` was read after them.
        Assert.InRange((device.Draws - drawn) / 100, fewest, most);
    }

    /// <summary>GLSL 3.30 allows only ASCII, even in comments, so a graphics driver may refuse a shader with other characters.</summary>
    [Fact]
    public void Shaders_contain_only_ASCII()
    {
        Assembly engine = typeof(SceneRenderer).Assembly;
        string[] shaders = Array.FindAll(engine.GetManifestResourceNames(), name => name.StartsWith("Shaders/", StringComparison.Ordinal));

        // `Assert.All` passes on an empty list, so a changed resource prefix would otherwise make
        // the test succeed without reading a shader.
        Assert.NotEmpty(shaders);
        Assert.All(
            shaders,
            name =>
            {
                using MemoryStream text = new();
                // The raw bytes are examined rather than decoded text, so a byte order mark at the
                // beginning fails as well.
                engine.GetManifestResourceStream(name)!.CopyTo(text);
                Assert.True(Ascii.IsValid(text.ToArray()), name);
            }
        );
    }

    /// <summary>
    /// A box shows three of its six sides, with two triangles each. Its outline is drawn from the other three. The five boxes are: one in
    /// the picture, a mirrored one, one beside the picture, one smaller than a pixel, and one behind the camera.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0, 1, true, 6)]
    [InlineData(0, 0, 0, -1, true, 6)]
    [InlineData(120, 0, -60, 1, true, 0)]
    [InlineData(0, 0, 0, 0.001f, true, 0)]
    [InlineData(-300, 300, -300, 1, false, 0)]
    public void Without_a_graphics_chip_only_the_visible_triangles_of_a_small_figure_are_drawn(
        float x,
        float y,
        float z,
        float width,
        bool isBeforeTheEye,
        int triangles
    )
    {
        BlindDevice device = new() { IsSoftware = true };
        using Throng throng = new(device);
        SceneCamera camera = Engine.New("camera").Add<SceneCamera>();
        (camera.Near, camera.Far) = (1, 1000);
        camera.Transform.Position = new Vec3(-30, 30, -30);
        // The camera stands 30 above the ground and about 42.4 from the origin along it, which
        // makes an angle of about 35 degrees down. With the turn of 45 degrees it looks almost
        // exactly at the origin.
        camera.Transform.Euler = new Vec3(35, 45, 0);
        View view = View.Of(camera, 1280, 720);
        Mesh post = ModelLoader.MakeStandIn().Root.Get<MeshView>()!.Mesh!;

        // The three vectors are the rows of the box's matrix, with the position in the last
        // column. Only X takes the sign of `width`, so -1 mirrors the box, and `IsMirrored` has to
        // say so, because mirroring reverses the order in which the corners of a triangle run.
        bool isTaken = throng.Add(
            post.RowsOf(Mesh.Detail.Crowd, [(Vec3.One, Vec3.One)])!,
            [new Vec4(width, 0, 0, x), new Vec4(0, MathF.Abs(width), 0, y), new Vec4(0, 0, MathF.Abs(width), z)],
            new Throng.Look(Side: 0, Line: 0, Color.White, Flash: 0, Grey: 0, IsShaded: false, CastsShadow: false, IsMirrored: width < 0),
            new Throng.Scene(view, LineWidth: new Vec2(0.0001f), HasLines: true, HasShadows: false, ShadowPixels: Vec2.One)
        );
        throng.PaintBodies(view, default, Mat4.Identity);
        // Bodies and outlines go to the same counter, so it is read between the two passes.
        int seen = device.Triangles;
        throng.PaintLines();

        // `Add` refuses only the box behind the camera. The one beside the picture and the tiny
        // one are taken, but add no triangles.
        Assert.Equal((isBeforeTheEye, triangles, triangles), (isTaken, seen, device.Triangles - seen));
    }

    /// <summary>
    /// The window is divided into tiles. Tiles that have not changed for some frames are copied from a kept picture. A change is visible at
    /// once.
    /// </summary>
    [Fact]
    public void Without_a_graphics_chip_only_changed_parts_of_the_interface_are_drawn_again()
    {
        // number of quads in a row, and of rows
        const int wide = 10;

        // Largest number of rectangles that are drawn if no quad has changed. Neighbouring tiles are joined into one rectangle.
        const int tilesAlone = 40;
        BlindDevice device = new() { IsSoftware = true };
        Engine.Renderer = new SceneRenderer(device);
        Feed.Resize(1280, 720);
        SceneCamera camera = Engine.New("camera").Add<SceneCamera>();
        camera.Orthographic = true;
        // Half the height is 5 units, so at 1280 by 720 half the width is about 8.9, and the whole
        // grid is in the picture.
        camera.Size = 5;
        camera.Transform.Position = new Vec3(0, 0, -10);
        QuadSheet sheet = camera.Quads = new QuadSheet();
        Texture page = Texture.NewPage("page", 8, 8);
        Material material = new(Shader.Find("Unlit/Transparent Colored"));
        Span<QuadCorner> corners = sheet.Take(wide * wide * 4);
        // The quads are 0.7 wide and begin every 0.9, so they don't overlap. The first begins at
        // (-4.5, -4.5), the last at (3.6, 3.6).
        for (int i = 0; i < wide * wide; i++)
            Put(corners.Slice(i * 4, 4), new Vec3(i % wide * 0.9f - 4.5f, i / wide * 0.9f - 4.5f, 0));
        sheet.Runs.Add(Unclipped(0, wide * wide, material, page, renderQueue: 0));

        // Nothing has been kept yet, so at least the 100 quads with 2 triangles each are drawn.
        Assert.InRange(TrianglesOfNextFrame(), wide * wide * 2, int.MaxValue);
        // Tiles are copied only after they have been unchanged for some frames. The same wait
        // follows each change below, so that the next check starts from a settled picture.
        Steps(30);
        Assert.InRange(TrianglesOfNextFrame(), 2, tilesAlone * 2);

        // The kept picture doesn't fit the new size of the window. The depth buffer is cleared, because its old values would hide quads.
        int cleared = device.DepthClears;
        Feed.Resize(1600, 900);
        Steps(1);
        Assert.Equal(cleared + 1, device.DepthClears);
        Steps(30);

        // One quad moves onto another. Both are drawn, and all quads that touch the same tiles.
        Put(sheet.Corners.AsSpan(0, 4), new Vec3(3.6f, 3.6f, 0));
        // The new place is that of the last quad, so at least two quads with 2 triangles each have
        // to be drawn. The upper limit is the whole grid.
        int moved = TrianglesOfNextFrame();
        Assert.InRange(moved, 4, wide * wide * 2);
        Steps(30);
        // One changed pixel is enough: all quads of the grid use this page, so none of them may
        // come from the kept picture.
        page.Write(0, 0, 1, 1, [255, 255, 255, 255]);
        Assert.InRange(TrianglesOfNextFrame(), wide * wide * 2, int.MaxValue);

        // A quad below all others changes its colour in each frame. The others are still copied from the kept picture.
        Span<QuadCorner> below = sheet.Take(4);
        (below[0].Position, below[1].Position, below[2].Position, below[3].Position) = (
            new Vec3(-5, -5, 0),
            new Vec3(-5, 5, 0),
            new Vec3(5, 5, 0),
            new Vec3(5, -5, 0)
        );
        // The quad is stored last but its run is inserted first, so it is drawn under the grid.
        // Its run begins at quad 100, which is corner 400, the index used below.
        sheet.Runs.Insert(0, Unclipped(wide * wide, 1, material, page, renderQueue: 0));
        for (int i = 0; i < 30; i++)
        {
            sheet.Corners[wide * wide * 4].Color += 5;
            Steps(1);
        }
        // The measured frame needs a change of its own, or the quad would be as still as the
        // others.
        sheet.Corners[wide * wide * 4].Color += 5;
        // At least 2 triangles for the changing quad and 2 for a copied rectangle, at most 2 for
        // the quad and 80 for 40 rectangles.
        Assert.InRange(TrianglesOfNextFrame(), 4, tilesAlone * 2 + 2);

        // Calling this draws a frame, so two calls in a row measure two different frames.
        int TrianglesOfNextFrame()
        {
            int before = device.Triangles;
            Steps(1);
            return device.Triangles - before;
        }

        // The corners run lower left, upper left, upper right, lower right, the same order as in
        // the large quad of the test.
        static void Put(Span<QuadCorner> quad, Vec3 at)
        {
            for (int i = 0; i < 4; i++)
                quad[i] = new QuadCorner(
                    at + new Vec3(i is 2 or 3 ? 0.7f : 0, i is 1 or 2 ? 0.7f : 0, 0),
                    new Vec2(i / 2, i % 2),
                    uint.MaxValue
                );
        }
    }

    /// <summary>
    /// Nothing behind the blurred picture is drawn, unless the picture is partly transparent or doesn't cover the whole window. Half the
    /// window is 8.9 units wide.
    /// </summary>
    [Theory]
    [InlineData(uint.MaxValue, 9, 2)]
    [InlineData(0xfefefefe, 9, 4)]
    [InlineData(uint.MaxValue, 8, 4)]
    public void What_lies_behind_a_blurred_picture_is_not_drawn(uint color, float halfWidth, int quads)
    {
        BlindDevice device = new();
        Engine.Renderer = new SceneRenderer(device);
        Feed.Resize(1280, 720);
        Material material = new(Shader.Find("Unlit/Transparent Colored"));
        // The first camera has one quad and the second has three: a page, the blurred picture and
        // a window over it. All of them together make 4 quads. If the blurred picture hides what
        // is behind it, both pages are left out and 2 remain.
        Add(Texture.NewPage("page", 8, 8));
        QuadSheet front = Add(Texture.NewPage("page", 8, 8), Behind.Pictures[0], Texture.NewPage("window", 8, 8));
        // One frame passes before the measured one, so work that is done just once in the first
        // frame isn't counted.
        Steps(1);
        int before = device.Triangles;
        Steps(1);
        Assert.Equal(quads * 2, device.Triangles - before);

        QuadSheet Add(params Texture[] textures)
        {
            SceneCamera camera = Engine.New("camera").Add<SceneCamera>();
            (camera.Orthographic, camera.Size, camera.Transform.Position) = (true, 5, new Vec3(0, 0, -10));
            // Each texture gets a quad over the full height of the window, and the rising render
            // queue puts later textures in front of earlier ones. Only `halfWidth` decides whether
            // the sides are covered: 9 reaches beyond 8.9, while 8 leaves a strip free.
            QuadSheet sheet = camera.Quads = new QuadSheet();
            for (int i = 0; i < textures.Length; i++)
            {
                Span<QuadCorner> corners = sheet.Take(4);
                for (int corner = 0; corner < 4; corner++)
                    corners[corner] = new QuadCorner(
                        new Vec3(corner is 2 or 3 ? halfWidth : -halfWidth, corner is 1 or 2 ? 5 : -5, 0),
                        default,
                        color
                    );
                sheet.Runs.Add(Unclipped(i, 1, material, textures[i], renderQueue: i));
            }
            return sheet;
        }
    }

    /// <summary>Layouts need the size before the picture is decoded. The three kinds of WebP store it in different ways.</summary>
    [Theory]
    [InlineData("picture.png", false, true)]
    [InlineData("picture.webp", false, true)]
    [InlineData("picture.webp", false, false)]
    [InlineData("picture.webp", true, true)]
    public void The_size_of_a_picture_is_read_from_the_beginning_of_its_file(string file, bool isExact, bool isClear)
    {
        using SKBitmap picture = new(301, 77, SKColorType.Rgba8888, isClear ? SKAlphaType.Premul : SKAlphaType.Opaque);
        // The clear picture is filled with a half transparent colour, so that its alpha matters to
        // the encoder. Width and height differ, so a mix-up of the two would be noticed.
        picture.Erase(isClear ? new SKColor(200, 40, 40, 90) : SKColors.Red);
        using SKPixmap pixels = picture.PeekPixels()!;
        using SKData data = (
            file.EndsWith("png")
                ? pixels.Encode(SKPngEncoderOptions.Default)
                : pixels.Encode(new SKWebpEncoderOptions(isExact ? SKWebpEncoderCompression.Lossless : SKWebpEncoderCompression.Lossy, 90))
        )!;
        WriteAsset(file, to => data.SaveTo(to));

        // The name has no extension, so the same request finds the PNG or the WebP, whichever this
        // case has written.
        Texture texture = Assets.Load<Texture>("picture")!;
        Assert.Equal((301, 77), (texture.Width, texture.Height));
    }

    [Theory]
    [InlineData("figure.model", true)]
    [InlineData("figure.model", false)]
    [InlineData("glow.effect", true)]
    [InlineData("glow.effect", false)]
    [InlineData("picture.png", true)]
    public void A_damaged_file_is_reported_once_and_replaced_by_a_stand_in(string file, bool isCut)
    {
        Engine.Renderer = new SceneRenderer(new BlindDevice());
        WriteAsset("effects/sprites.png", WritePicture);
        WriteAsset(
            file,
            to =>
            {
                using MemoryStream memory = new();
                if (file.EndsWith("model"))
                    ModelFile.Write(memory, MakeFigure());
                else if (file.EndsWith("effect"))
                    Effect.Write(
                        memory,
                        new Effect
                        {
                            Layers = [new EffectLayer()],
                            Paints =
                            [
                                [Vec3.One],
                            ],
                        }
                    );
                else
                    WritePicture(memory);
                byte[] bytes = memory.ToArray();
                // One bit is flipped in the middle byte. A cut file ends just before that byte, so
                // it is merely too short, while an uncut one has its full length and a single
                // wrong bit.
                bytes[bytes.Length / 2] ^= 64;
                to.Write(bytes, 0, isCut ? bytes.Length / 2 : bytes.Length);
            }
        );

        EngineObject? asset = file switch
        {
            "figure.model" => Assets.Load<Blueprint>("figure"),
            "glow.effect" => Assets.Load<Effect>("glow"),
            _ => Assets.Load<Texture>("picture"),
        };

        Assert.NotNull(asset);
        // The asset is also put to use, because a fault may come to light only when it is copied,
        // played or drawn. Loading and use together may give just one complaint.
        if (asset is Blueprint template)
            Engine.Copy(template);
        if (asset is Effect effect)
            Engine.New("effect").Add<Particles>().Effect = effect;
        if (asset is Texture picture)
            ShowPicture(picture);
        Engine.New("camera").Add<SceneCamera>();
        Steps(2);
        Assert.Contains(Path.GetFileNameWithoutExtension(file), Assert.Single(Complaints));
    }

    [Fact]
    public void A_missing_file_is_reported_only_once()
    {
        WriteAsset("models/goose.model", to => ModelFile.Write(to, MakeFigure()));

        for (int i = 0; i < 3; i++)
            Assert.NotNull(Assets.LoadOrStandIn<Blueprint>("models/gose"));

        Assert.Equal("There is no Blueprint \"models/gose\"; did you mean 'models/goose'?", Assert.Single(Complaints));
    }

    [Fact]
    public void When_an_effect_stops_emitting_its_visible_particles_finish_and_no_new_ones_appear()
    {
        BlindDevice device = new();
        Engine.Renderer = new SceneRenderer(device);
        WriteAsset("effects/sprites.png", WritePicture);
        Engine.New("camera").Add<SceneCamera>();
        Particles sparks = Engine.New("sparks").Add<Particles>();
        // one particle in each tenth of the first second, each visible for half a second
        sparks.Effect = new Effect
        {
            Life = 2,
            Layers =
            [
                new EffectLayer
                {
                    Count = 10,
                    Emit = new Vec2(0, 1),
                    Life = new Vec2(0.5f),
                    Size = Vec2.One,
                    Alpha = 1,
                },
            ],
            Paints =
            [
                [Vec3.One],
            ],
        };
        // A step of zero seconds draws a frame without moving the effect on. A particle is a quad
        // of 2 triangles, hence the division.
        int Shown()
        {
            int before = device.Triangles;
            Steps(1, 0);
            return (device.Triangles - before) / 2;
        }
        // At time 0 the first particle is already visible. Taking it away leaves the quads that
        // have nothing to do with the effect.
        int atRest = Shown() - 1;

        // At 0.45 s the particles that began at 0, 0.1, 0.2, 0.3 and 0.4 s are visible, which
        // makes 5.
        Steps(1, 0.45);
        int inTheAir = Shown() - atRest;
        sparks.Emits = false;
        // At 0.75 s only those that began at 0.3 and 0.4 s are younger than half a second. At 1.05
        // s they are gone too.
        Steps(1, 0.3);
        int left = Shown() - atRest;
        Steps(1, 0.3);
        int none = Shown() - atRest;
        // Starting again doesn't turn `Emits` back on, so nothing is visible at 0.45 s of the new
        // run.
        sparks.Play();
        Steps(1, 0.45);
        int silent = Shown() - atRest;
        sparks.Emits = true;

        // The last count is taken here, after `Emits` was turned on and without any time passing.
        // All 5 particles due at 0.45 s are there at once, so they needn't have been visible
        // before.
        Assert.Equal((5, 2, 0, 0, 5), (inTheAir, left, none, silent, Shown() - atRest));
        Assert.True(sparks.IsPlaying);
    }

    [Fact]
    public void An_effect_shows_as_long_as_a_part_of_it_does()
    {
        static Effect Of(float life) =>
            new()
            {
                Life = life,
                Layers =
                [
                    new EffectLayer
                    {
                        Count = 1,
                        Life = new Vec2(life),
                        Alpha = 1,
                    },
                ],
                Paints =
                [
                    [Vec3.One],
                ],
            };
        Particles whole = Engine.New("whole").Add<Particles>();
        Particles part = Engine.New("part", whole.Transform).Add<Particles>();
        whole.Effect = Of(0.1f);
        part.Effect = Of(5);
        // Only the parent is started, so the child has to be started along with it.
        whole.Play();
        // After one second the parent's own effect of 0.1 s is long over, and only its child keeps
        // it showing. After six seconds the child's 5 s are over as well.
        Steps(60);
        Assert.True(whole.IsShowing);
        Steps(300);
        Assert.False(whole.IsShowing);
    }

    [Fact]
    public void Steady_particles_do_not_jump_when_their_effect_begins_again()
    {
        Particles butterfly = Engine.New("butterfly").Add<Particles>();
        butterfly.Effect = new Effect
        {
            Life = 2,
            Loops = true,
            Layers =
            [
                new EffectLayer
                {
                    Count = 1,
                    Life = new Vec2(2),
                    Size = Vec2.One,
                    Alpha = 1,
                    Spin = 200,
                    Orbit = 100,
                    Sway = 0.5f,
                    Radius = 1,
                    From = EffectShape.Ring,
                    Traits = EffectTrait.Steady,
                },
            ],
            Paints =
            [
                [Vec3.One],
            ],
        };
        // Each call starts from the beginning and uses a new sheet, so the two results don't
        // depend on each other. The times lie 0.002 s apart, just before and just after the effect
        // begins again at 2 s.
        Vec3 CornerAt(float time)
        {
            butterfly.Simulate(time, restart: true);
            QuadSheet drawn = new();
            // Both targets are the same sheet, so the particle's first corner is at index 0,
            // whichever of them it is added to.
            EffectBits.Add(butterfly.Now(), new EffectBits.Eye(Vec3.UnitX, Vec3.UnitY, Vec3.UnitZ), drawn, drawn);
            return drawn.Corners[0].Position;
        }
        Assert.InRange(Vec3.Distance(CornerAt(1.999f), CornerAt(2.001f)), 0, 0.05f);
    }

    [Fact]
    public void An_effect_that_nobody_stops_still_moves_after_a_week()
    {
        Particles lamp = Engine.New("lamp").Add<Particles>();
        lamp.Effect = new Effect { Life = 2, Loops = true };
        // A week is 604,800 s. Near that number neighbouring floats are 0.0625 apart, so adding
        // 1/60 s to a float of that size would round back to the same value and the effect would
        // stand still.
        lamp.Simulate(7 * 86_400, restart: true);
        lamp.Play();
        Steps(1);
        float before = lamp.Now().Time;
        Steps(60);
        // Sixty steps make one second, which has to show in the time that is used for drawing.
        Assert.Equal(1, lamp.Now().Time - before, 0.01);
    }

    [Fact]
    public void Bright_places_shine_only_at_high_quality()
    {
        BlindDevice device = new();
        Engine.Renderer = new SceneRenderer(device);
        SceneCamera camera = Engine.New("camera").Add<SceneCamera>();
        // The quality has to be set before the step, because it is the drawing of that frame that
        // is counted.
        int DrawsOf(Quality quality)
        {
            Display.Quality = quality;
            int before = device.Draws;
            Steps(1);
            return device.Draws - before;
        }
        int plain = DrawsOf(Quality.High);

        camera.Obj.Add<Bloom>().BlurIterations = 2;

        // Two blur iterations bring 4 more draw calls at high quality. At middle quality the
        // component is still there, but the count is the same as without it.
        Assert.Equal((plain + 4, plain), (DrawsOf(Quality.High), DrawsOf(Quality.Middle)));
    }

    [Fact]
    public void The_enemy_part_is_shown_only_on_enemies_and_a_negative_scale_counts_as_mirrored()
    {
        WriteAsset("figure.model", to => ModelFile.Write(to, MakeFigure()));
        MeshView view = Engine.Copy(Assets.Load<Blueprint>("figure")!).Get<MeshView>()!;

        view.Side = Side.Own;
        // Each part has three rows, so rows 3 to 5 belong to the part at index 1, the `EnemyPart`
        // of the figure. Rows of zeros shrink it to a single point, so nothing of it can be seen.
        Assert.True(view.Rows().Slice(3, 3).ToArray().All(r => r == Vec4.Zero));
        view.Side = Side.Enemy;
        // Row 3 is the first row of that part. For an enemy it is the X row of an unscaled,
        // unturned matrix, and the negative scale below changes its sign.
        Assert.Equal(new Vec4(1, 0, 0, 0), view.Rows()[3]);
        view.Transform.LocalScale = new Vec3(-1, 1, 1);
        Assert.Equal(new Vec4(-1, 0, 0, 0), view.Rows()[3]);
        Assert.True(view.IsMirrored);
    }

    [Fact]
    public void A_material_is_read_from_JSON_and_copies_have_their_own_values_and_ignore_unknown_properties()
    {
        WriteAsset(
            "ice.json",
            to => to.Write("""{ "shader": "Unlit/Transparent Colored", "_MainColor": "ff000080", "_TintColor": "ffffff" }"""u8)
        );
        int main = Material.PropertyId("_MainColor");
        int cutout = Material.PropertyId("_Cutout");
        Material authored = Assets.Load<Material>("ice")!;
        Material copy = new(authored) { Color = Color.White };

        // Both values are set while the copy still has its first shader. The cutout is ignored and
        // still reads 0 after the change of shader, and a number for the colour property leaves
        // the colour white.
        copy.SetFloat(cutout, 1);
        copy.SetFloat(main, 0);
        copy.Shader = Shader.Find("QRX_cha/m_char_low");

        Assert.Equal(Color.From255(255, 0, 0, 128), authored.GetColor(main));
        // The 1 was set nowhere in this test: it comes with the new shader. The authored material
        // keeps its own colour throughout.
        Assert.Equal(
            (Color.White, 0f, 1f),
            (copy.GetColor(main), copy.GetFloat(cutout), copy.GetFloat(Material.PropertyId("_DiffuseRampIntensity")))
        );
        Assert.Null(Shader.Find("no such shader"));
    }

    /// <summary>A figure of <see cref="Parts"/> triangles. Each triangle is a part with an object of its own.</summary>
    private static ModelData MakeFigure()
    {
        // Three corners in a row make a triangle, and X and Y never put them on one line. The last
        // value of `Matter` carries the number of the part: corner 7 belongs to part 2 and gets 2
        // / 255.
        SolidCorner[] corners = Enumerable
            .Range(0, Parts * 3)
            .Select(i => new SolidCorner { Place = new Vec3(i % 3, i % 2, 0), Matter = SolidCorner.Pack(0, 0, 0, PartOf(i) / 255f) })
            .ToArray();
        ushort[] indexes = [.. Enumerable.Range(0, corners.Length).Select(i => (ushort)i)];
        // A clip of 30 frames has 31 keys, because both ends count: Y rises from 0 in the first to
        // 1 in the last.
        Vec3[] up = Enumerable.Range(0, 31).Select(i => new Vec3(0, i / 30f, 0)).ToArray();
        return new ModelData
        {
            Objects =
            [
                new("figure", -1, Vec3.Zero, Quat.Identity),
                new("root", 0, Vec3.Zero, Quat.Identity),
                .. Enumerable.Range(2, Parts - 1).Select(i => new ModelObject("part" + i, 1, Vec3.Zero, Quat.Identity)),
            ],
            Meshes =
            [
                new ModelMesh
                {
                    // The list holds indexes into `Objects`: "root" is 1, and "part2" to "part12"
                    // are 2 to 12. `EnemyPart` is an index into this list, so it means "part2".
                    Parts = [.. Enumerable.Range(1, Parts)],
                    EnemyPart = 1,
                    Full = new MeshLevel(corners, indexes, indexes),
                },
            ],
            Clips = [new ModelClip("idle", Loops: true, Frames: 30, [Raise(1), Raise(4)])],
        };

        static int PartOf(int corner) => corner / 3;

        // The empty lists leave rotation and scale without keys, so the clip only lifts the
        // object.
        ModelTrack Raise(int obj) => new(obj, Position: up, Rotation: [], Scale: []);
    }

    /// <summary>
    /// Position and length are counted in quads, not in corners: a run from quad 100 begins at
    /// corner 400 of the sheet.
    /// </summary>
    private static QuadRun Unclipped(int firstQuad, int count, Material material, Texture texture, int renderQueue) =>
        new(firstQuad, count, material, texture, AlphaTexture: null, ClipRange: default, ClipArgs: new Vec2(1000), renderQueue);

    /// <summary>
    /// Puts the texture on a quad in the scene, so that a frame has to use its pixels and not just
    /// its size.
    /// </summary>
    private static void ShowPicture(Texture picture)
    {
        MeshView view = Engine.New("picture").Add<MeshView>();
        view.Mesh = Mesh.NewQuad("picture", 1, 1);
        view.SharedMaterials.Add(new Material(Shader.Find("Unlit/Transparent Colored")) { MainTexture = picture });
    }

    /// <summary>
    /// Leaves the stream open, because it belongs to the caller, who may still read the bytes from
    /// it.
    /// </summary>
    private static void WritePicture(Stream to)
    {
        using SKBitmap picture = new(4, 4);
        using SKData data = picture.Encode(SKEncodedImageFormat.Png, 100);
        data.SaveTo(to);
    }

    /// <summary>
    /// The file is closed when this method returns, so it is complete before a test loads it. The
    /// directory is made first, because `File.Create` doesn't do that.
    /// </summary>
    private static void WriteAsset(string name, Action<Stream> write)
    {
        string path = Path.Combine(Folders.Assets, name);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using FileStream to = File.Create(path);
        write(to);
    }
}
