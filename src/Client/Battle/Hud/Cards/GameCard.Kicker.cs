namespace RuneClash.Battle;

// "Kicker" cards turn into a stronger form while the player keeps them pressed, and back after a double tap.
public partial class GameCard
{
    /// <summary>Share of the transformation after which <see cref="kickerIcon"/> is shown. No layout has this icon.</summary>
    private const float IconFrom = 0.2f;

    /// <summary>Picture of the other form, uncovered as the transformation goes on.</summary>
    public UISprite? kickerCard;

    public UISprite? kickerIcon;

    // the effects on these objects play once when the card has turned into another one
    public List<Transform> transformedTweenRoot = [];

    // the effects on these objects play during a transformation
    public List<Transform> transformingTweenRoot = [];
    public SceneObject? transformEffectRoot;
    public TrackingPosWithRatio? trackingPosWithRatio;

    private readonly List<UIFxComponent> transformedUiFx = [];
    private readonly List<FX> transformedFx = [];
    private readonly List<Tweener> transformedTween = [];
    private readonly List<UIFxComponent> transformingUiFx = [];
    private bool transformingFx_Playing;

    /// <summary>Whether a double tap can turn the card back. Set when the card is pressed.</summary>
    public bool isWaitPrevTransform { get; set; }

    public override void Refresh()
    {
        base.Refresh();
        if (!kickerCard.IsAlive())
            return;
        int other = CardProp switch
        {
            { KICKER_CARD_ID: > 0 } own => own.KICKER_CARD_ID,
            { PREV_KICKER_CARD_ID: > 0 } own => own.PREV_KICKER_CARD_ID,
            _ => 0,
        };
        if (other <= 0 || DB.Instance.FindCardProperty(other) is not { } form)
            return;
        Draw(kickerCard, form.CARD_ATLAS, form.CARD_IMAGE);
        if (kickerIcon.IsAlive())
            kickerIcon.spriteName = form.CARD_ICON;
    }

    /// <summary>Shows how far the transformation is: 0 = not begun, 1 = complete.</summary>
    public virtual void UpdatePreviewTransform(float ratio)
    {
        Fill(kickerCard, ratio);
        kickerIcon.Show(ratio >= IconFrom);
        if (!transformEffectRoot.IsAlive())
            return;
        trackingPosWithRatio.OrNone()?.UpdateRatio(ratio, true);
        bool isChanging = ratio is > 0 and < 1;
        transformEffectRoot.SetActive(isChanging);
        if (isChanging && !transformingFx_Playing)
            foreach (UIFxComponent fx in transformingUiFx)
                fx.OnPlay();
        transformingFx_Playing = isChanging;
    }

    public void TransformTarget()
    {
        if (isWaitPrevTransform || CardManager is not { } hand)
            return;
        hand.ForceTransformTarget(slotUniqueId, out UnitCardData? changed);
        SetData(changed, CardMode.Kickered, transformed: true);
    }

    public void TransformPrev()
    {
        if (!isWaitPrevTransform || CardManager is not { } hand)
            return;
        isWaitPrevTransform = false;
        hand.ForceTransformPrev(slotUniqueId, out UnitCardData? changed);
        SetData(changed, transformed: true);
    }

    public void TransformedEffectPlay()
    {
        if (!Obj.Active)
            return;
        foreach (Tweener tween in transformedTween)
        {
            tween.Enabled = false;
            tween.PlayForward();
            tween.ResetToBeginning();
        }
        foreach (UIFxComponent fx in transformedUiFx)
            fx.OnPlay();
        foreach (FX fx in transformedFx)
            fx.Play(null);
    }

    protected void CollectTransformEffects()
    {
        transformedTween.Clear();
        transformedUiFx.Clear();
        transformedFx.Clear();
        transformingUiFx.Clear();
        foreach (Transform root in transformedTweenRoot)
        {
            transformedTween.AddRange(root.Obj.Components.OfType<Tweener>());
            transformedUiFx.AddRange(root.Obj.Components.OfType<UIFxComponent>());
            transformedFx.AddRange(root.Obj.Components.OfType<FX>());
        }
        foreach (Transform root in transformingTweenRoot)
            transformingUiFx.AddRange(root.Obj.Components.OfType<UIFxComponent>());
        trackingPosWithRatio.OrNone()?.OnInit(kickerCard);
    }

    protected void ResetTransformEffects()
    {
        foreach (Tweener tween in transformedTween)
        {
            tween.ResetToBeginning();
            tween.Enabled = false;
        }
        foreach (FX fx in transformedFx)
            fx.Stop();
        transformEffectRoot.Show(false);
    }
}
