/*
 * Checks what sprites draw from an atlas and how buttons change their pictures. The constructor
 * builds a page of 100 by 100 pixels with a few named pictures, and a sprite is 100 units wide and
 * high, centred at 0, unless a test changes its size. Tests set properties, step the engine and
 * read the corners in the quad sheet, either as a bounding box or as texture coordinates that tell
 * which picture is shown. Sizes and button states are also read without a step.
 */
using Gantry;

namespace Trellis.Tests;

public sealed class SpriteTests : EngineTest
{
    private readonly Transform stage;
    private readonly Atlas atlas;

    public SpriteTests()
    {
        stage = UiRoot.NewStage();
        atlas = Engine.New("page").Add<Atlas>();
        atlas.texture = Texture.NewPage("page", 100, 100);
        // At this density a pixel of a picture is one unit, which the tile counts, borders and
        // pixel-perfect sizes in the tests rely on.
        atlas.density = 1;
        atlas.sprites =
        [
            new() { name = "plain", rect = new(0, 0, 20, 10) },
            new()
            {
                name = "frame",
                rect = new(20, 0, 20, 20),
                border = new(5, 5, 5, 5),
            },
            new() { name = "pattern", rect = new(0, 20, 30, 30) },
            new() { name = "btn_nor", rect = new(0, 50, 10, 10) },
            new() { name = "btn_over", rect = new(10, 50, 10, 10) },
            new() { name = "btn_press", rect = new(20, 50, 10, 10) },
        ];
    }

    private static QuadSheet Sheet => UICamera.mainCamera!.Quads!;

    /// <summary>Left, bottom, right and top of everything that is drawn.</summary>
    private static string Drawn =>
        Sheet.CornerCount == 0
            ? "nothing"
            : string.Join(
                ' ',
                new[]
                {
                    Corners().Min(c => c.Position.X),
                    Corners().Min(c => c.Position.Y),
                    Corners().Max(c => c.Position.X),
                    Corners().Max(c => c.Position.Y),
                }.Select(side => (int)MathF.Round(side))
            );

    /// <summary>
    /// Copies only the corners in use, as the array may be longer than CornerCount.
    /// </summary>
    private static QuadCorner[] Corners() => Sheet.Corners[..Sheet.CornerCount];

    [Fact]
    public void The_overhang_of_a_picture_is_drawn_outside_of_the_widget()
    {
        // The overhang is in pixels of the picture and grows with the widget. The picture is 20 by
        // 10 and drawn at 100 by 100, so 4 pixels on the right and 2 at the top are 20 units each.
        atlas.sprites[0].overhang = new(0, 2, 4, 0);
        UISprite sprite = Add("plain");
        Steps(1);
        Assert.Equal("-50 -50 70 70", Drawn);
        Assert.Equal(100, sprite.width);
        // A filled sprite is drawn without its overhang.
        sprite.kind = UISprite.Kind.Filled;
        Steps(1);
        Assert.Equal("-50 -50 50 50", Drawn);
    }

    /// <summary>
    /// Only the kind Filled heeds the amount, so the first three cases cover everything in spite of
    /// 0.3. Tiles of 30 units need four columns and four rows for 100 units, the last ones cut,
    /// which makes 16 quads. An amount of 0.02 shows 2 units of the frame, less than its border of
    /// 5, so just the three quads of the left column remain.
    /// </summary>
    [Theory]
    [InlineData("plain", UISprite.Kind.Simple, 0.3f, UISprite.FillDirection.LeftToRight, false, "-50 -50 50 50", 1)]
    [InlineData("frame", UISprite.Kind.Sliced, 0.3f, UISprite.FillDirection.LeftToRight, false, "-50 -50 50 50", 9)]
    [InlineData("pattern", UISprite.Kind.Tiled, 0.3f, UISprite.FillDirection.LeftToRight, false, "-50 -50 50 50", 16)]
    [InlineData("plain", UISprite.Kind.Filled, 0.25f, UISprite.FillDirection.LeftToRight, false, "-50 -50 -25 50", 1)]
    [InlineData("plain", UISprite.Kind.Filled, 0.25f, UISprite.FillDirection.LeftToRight, true, "25 -50 50 50", 1)]
    [InlineData("plain", UISprite.Kind.Filled, 0.25f, UISprite.FillDirection.RightToLeft, false, "25 -50 50 50", 1)]
    [InlineData("plain", UISprite.Kind.Filled, 0.25f, UISprite.FillDirection.TopToBottom, false, "-50 25 50 50", 1)]
    [InlineData("plain", UISprite.Kind.Filled, 0.25f, UISprite.FillDirection.BottomToTop, false, "-50 -50 50 -25", 1)]
    [InlineData("frame", UISprite.Kind.Filled, 0.02f, UISprite.FillDirection.LeftToRight, false, "-50 -50 -48 50", 3)]
    [InlineData("plain", UISprite.Kind.Filled, 0.25f, UISprite.FillDirection.Radial, false, "-50 0 0 50", 2)]
    [InlineData("plain", UISprite.Kind.Filled, 0.25f, UISprite.FillDirection.Radial, true, "0 0 50 50", 2)]
    [InlineData("plain", UISprite.Kind.Filled, -3f, UISprite.FillDirection.LeftToRight, false, "nothing", 0)]
    [InlineData("plain", UISprite.Kind.Filled, 1.05f, UISprite.FillDirection.LeftToRight, false, "-50 -50 50 50", 1)]
    [InlineData("frame", UISprite.Kind.Filled, float.NaN, UISprite.FillDirection.LeftToRight, false, "nothing", 0)]
    public void A_sprite_draws_the_area_of_its_kind_and_fill(
        string name,
        UISprite.Kind kind,
        float amount,
        UISprite.FillDirection direction,
        bool inverted,
        string area,
        int quads
    )
    {
        UISprite sprite = Add(name);
        (sprite.kind, sprite.fillAmount, sprite.fillDirection, sprite.inverted) = (kind, amount, direction, inverted);
        Steps(1);
        Assert.Equal(area, Drawn);
        Assert.Equal(quads, Sheet.CornerCount / 4);
        // Amounts outside of the range are limited when they are stored: -3 and NaN draw nothing,
        // and 1.05 draws the whole sprite.
        Assert.InRange(sprite.fillAmount, 0, 1);
    }

    [Fact]
    public void Missing_pictures_draw_nothing_and_sizes_follow_the_picture_when_told()
    {
        // The name is misspelled on purpose. Two steps show that the complaint isn't repeated in
        // each frame.
        UISprite sprite = Add("plian");
        Steps(2);
        Assert.Equal("nothing", Drawn);
        Assert.Single(Complaints, "interface/plian: page has no picture \"plian\"; did you mean 'plain'?");

        sprite.spriteName = "plain";
        // Takes the size of the picture, 20 by 10. From here on the width follows the height at a
        // ratio of 2 to 1, so a height of 40 gives 80.
        sprite.MakePixelPerfect();
        sprite.aspectSource = UIWidget.AspectSource.BasedOnHeight;
        sprite.height = 40;
        Assert.Equal((80, 40), (sprite.width, sprite.height));

        // The new picture is square, so its ratio changes the width at once, without a step.
        sprite.spriteName = "frame";
        Assert.Equal((40, 40), (sprite.width, sprite.height));
        sprite.aspectSource = UIWidget.AspectSource.Free;
        sprite.kind = UISprite.Kind.Sliced;
        // A sliced sprite can't be smaller than its borders, 5 + 5 units in each direction.
        sprite.Resize(-5, 0);
        Assert.Equal((10, 10), (sprite.width, sprite.height));
    }

    [Fact]
    public void A_replaced_atlas_shows_on_all_sprites_at_once()
    {
        Add("plain");
        Steps(1);
        Atlas patched = Engine.New("patch").Add<Atlas>();
        patched.texture = Texture.NewPage("patch", 10, 10);
        patched.sprites = [new() { name = "plain", rect = new(0, 0, 10, 10) }];
        patched.replacement = atlas;
        atlas.replacement = patched;
        Steps(1);
        // The second replacement would lead back to the first atlas, so it is ignored.
        Assert.Equal("page", Sheet.Runs[0].Texture!.Name);
        // With the way back removed, the same assignment no longer forms a circle and takes
        // effect. The sprite itself is never touched; it looks up its atlas through the
        // replacement.
        patched.replacement = null;
        atlas.replacement = patched;
        Steps(1);
        Assert.Equal("patch", Sheet.Runs[0].Texture!.Name);
    }

    [Fact]
    public void A_button_answers_in_the_frame_of_the_touch()
    {
        // The test names only the normal picture, and the button finds btn_over and btn_press by
        // itself.
        UISprite face = Add("btn_nor");
        face.color = new(1, 0, 0, 0.5f);
        face.Obj.Add<BoxArea>();
        UIButton button = face.Obj.Add<UIButton>();
        int clicks = 0;
        button.onClick.Add(() => clicks++);
        // The left edge of the picture on the page tells which one is shown: the three begin at 0,
        // 10 and 20 of 100 pixels, so 0.1 is btn_over and 0.2 is btn_press.
        float Shown() => Corners().Min(corner => corner.Uv.X);

        Finger.Move(face.Obj);
        Steps(1);
        Assert.Equal(0.1f, Shown());
        Feed.Press();
        Steps(1);
        Assert.Equal(0.2f, Shown());
        Feed.Release();
        Steps(1);
        // The pointer is still on the button after the release, so it shows btn_over and not
        // btn_nor, and the click arrives in the same step.
        Assert.Equal((0.1f, 1), (Shown(), clicks));

        button.isEnabled = false;
        Finger.Tap(face.Obj);
        Steps(2);
        Assert.Equal((UIButton.State.Disabled, 1), (button.state, clicks));

        // A button that is hidden while it is pressed has its normal state when it is shown again.
        button.isEnabled = true;
        Finger.Press(face.Obj);
        Steps(1);
        face.Obj.SetActive(false);
        face.Obj.SetActive(true);
        // No step runs in between, so hiding and showing must reset the state by themselves. The
        // sprite has to get back exactly the colour it was given, including its alpha.
        Assert.Equal(UIButton.State.Normal, button.state);
        Assert.Equal(new Color(1, 0, 0, 0.5f), face.color);
    }

    private UISprite Add(string name)
    {
        UISprite sprite = Engine.New(name, stage).Add<UISprite>();
        (sprite.atlas, sprite.spriteName) = (atlas, name);
        return sprite;
    }
}
