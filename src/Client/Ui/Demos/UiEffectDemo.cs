/*
 * Compares ways to place a glow effect at a card. Both demos call ShowCards, which builds four
 * cards and hands each one to a callback, where the index selects the case: 0 is behind the card,
 * 1 in front, 2 differs per demo and 3 is clipped. UiEffects leaves the work to a UIFxComponent
 * that Show prepares. UiEffectsWithin creates the glow itself and orders it with FxComponentBase
 * or UIFxRenderQueue. Window makes the clipping panel for both.
 */
namespace RuneClash.Ui;

/// <summary>Effects behind cards, in front of them, and clipped by a panel.</summary>
internal static class UiEffectDemo
{
    [Demo]
    public static void UiEffects() =>
        ShowCards(
            "faded",
            static (stage, card, i, x) =>
            {
                UIFxComponent effect = Show(card, i != 0);
                if (i == 2)
                    card.Get<UIWidget>()!.alpha = 0.4f;
                if (i == 3)
                    effect.SetFxClipParent(Window(stage, x));
                // Comes last, after the card's alpha and the clipping panel are set.
                effect.OnPlay();
            }
        );

    /// <summary>
    /// Effects without <see cref="UIFxManager"/>, as a window's layout can contain them. The third one uses <see cref="UIFxRenderQueue"/>.
    /// </summary>
    [Demo]
    public static void UiEffectsWithin() =>
        ShowCards(
            "beside a draw call",
            static (stage, card, i, x) =>
            {
                UIWidget picture = card.Transform.Find("image")!.Obj.Get<UIWidget>()!;
                UIWidget top = card.Transform.Find("cost/label")!.Obj.Get<UIWidget>()!;
                // The fourth glow becomes a child of the clipping window instead of the card. Both
                // have the same centre, so the position below suits either parent.
                SceneObject fire = UiTree.Add(i == 3 ? Window(stage, x).Transform : card.Transform, Assets.Load<Blueprint>("demo/glow")!);
                fire.Transform.LocalPosition = new(0, -120, 0);
                fire.Transform.LocalScale = new(160);
                fire.SetLayerDeep(card.Layer);
                // Stays off until its components have their fields and it has a parent that clips
                // it.
                fire.SetActive(false);
                if (i == 2)
                {
                    UIFxRenderQueue place = fire.Add<UIFxRenderQueue>();
                    (place.targetSprite, place.relativeQueue) = (top, 1);
                }
                else
                {
                    FxComponentBase place = card.Add<FxComponentBase>();
                    place.m_Fx = fire;
                    place.m_TargetWidget = i == 0 ? picture : top;
                    place.IsFront = i != 0;
                    // Adding the component to the card may already have run Initialize, which
                    // returns early while the effect and the widget are null. So it is called
                    // again once the fields are set.
                    place.Initialize();
                }
                if (i == 3)
                {
                    fire.Transform.Parent!.Obj.Add<UIFxClipParent>();
                    fire.Add<UIFxClipChild>();
                }
                fire.SetActive(true);
                fire.Below<Particles>()!.Play();
            }
        );

    /// <param name="third">Caption of the third of the four cards.</param>
    private static void ShowCards(string third, Action<DemoStage, SceneObject, int, float> addEffect)
    {
        DemoStage stage = new();
        stage.Put("sheet", 800, 450, 1440, 620).Get<UIWidget>()!.depth = -10;
        string[] names = ["behind", "before", third, "cut by a panel"];
        for (int i = 0; i < names.Length; i++)
        {
            // The cards are centred at x 260, 620, 980 and 1340.
            float x = 260 + i * 360;
            stage.Text(names[i], x, 200, "title", 30);
            addEffect(stage, stage.Card(2203, 2, 2, 3, x, 460, 220), i, x);
        }
    }

    private static UIFxComponent Show(SceneObject card, bool isFront)
    {
        UIFxComponent effect = card.Add<UIFxComponent>();
        UIWidget picture = card.Transform.Find("image")!.Obj.Get<UIWidget>()!;
        // The label of the costs is the front part of the card, so the effect is in front of the whole card.
        effect.TargetWidget = isFront ? card.Transform.Find("cost/label")!.Obj.Get<UIWidget>() : picture;
        effect.m_Front = isFront;
        effect.m_Scale = 160;
        (effect.TargetTransform, effect.m_Offset) = (card.Transform, new(0, -120, 0));
        effect.EffectPrefab = Assets.Load<Blueprint>("demo/glow")!.Root;
        return effect;
    }

    private static Panel Window(DemoStage stage, float x)
    {
        SceneObject obj = UiTree.Add(stage.Transform, "window");
        // Converts stage coordinates, where y grows downwards, to a position relative to the
        // centre of the stage, where it grows upwards. For x = 1340 this gives 540, -10, the
        // centre of the card.
        obj.Transform.LocalPosition = new(x - 800, 450 - 460, 0);
        Panel panel = obj.Add<Panel>();
        panel.clips = true;
        // The region is centred 60 below the window's origin but the glow 120 below it, so the
        // glow is near the lower edge, which cuts it.
        panel.clipRegion = new(0, -60, 300, 160);
        panel.clipSoftness = new(20, 20);
        return panel;
    }
}
