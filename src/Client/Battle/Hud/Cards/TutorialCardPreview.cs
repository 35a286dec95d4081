namespace RuneClash.Battle;

/// <summary>
/// A picture of the selected card beside the place where it would be dropped. In tutorials and card trainings, only a script can show it.
/// </summary>
public sealed class TutorialCardPreview : Component
{
    private static TutorialCardPreview? instance_;

    // One for each kind of card. `SetCard` shows the one for the selected card.
    public GameHandCard? handCard;
    public GameHeraldCard? hrCard;
    public GameHeraldCard? hrSkillCard;

    public SceneObject? cardDescRoot;
    public UILabel? cardDescLabel;
    public SceneObject? battleTypeRoot;
    public UILabel? battleType;
    public UILabel? classType;
    public SceneObject? manaTooltipRoot;

    /// <summary>Offset of the picture from its parent, or from the selected card when <see cref="isUpdatePos"/> is set.</summary>
    public Vec3 pivot;

    public bool isUpdatePos = true;

    private GameCard? selectedCard;
    private Transform? selectedTransform;

    public static TutorialCardPreview? Instance => instance_.OrNone();

    public void Init()
    {
        if (SceneGame.Instance?.bottomCardMgr is not { } hand)
            return;
        foreach (GameCard? preview in (System.ReadOnlySpan<GameCard?>)[handCard, hrCard, hrSkillCard])
        {
            preview.OrNone()?.Init(hand);
            preview.OrNone()?.SetCollider(false);
        }
        hrSkillCard.OrNone()?.UpdateSkillCoolTimeValue();
        cardDescRoot.Show(false);
        cardDescLabel.Write("");
    }

    /// <summary>
    /// Shows the card of a widget in the hand. This preview uses a copy of the card's data, because the battle updates only one widget for
    /// each data object, and that must stay the one in the hand.
    /// </summary>
    public void SetCard(GameCard? widget)
    {
        selectedCard = widget;
        selectedTransform = widget?.Transform;
        if (widget == null)
        {
            Hide();
            return;
        }
        bool isHerald = widget.CardType == enumCardType.HERALD;
        bool isSkill = isHerald && widget.CardMode_ == GameCard.CardMode.Skill;
        if (isHerald)
        {
            GameHeraldCard? herald = isSkill ? hrSkillCard : hrCard;
            herald.OrNone()?.SetData(widget.inGameCardData, 0, widget.CardMode_, transformed: false, clone: true, debug: true);
        }
        else if (handCard.OrNone() is { } shown)
        {
            float cost = widget.inGameCardData?.PreviewUseCost ?? 0;
            shown.SetData(widget.inGameCardData, cost, widget.CardMode_, transformed: false, clone: true, debug: true);
            shown.Refresh();
            shown.UpdatePreviewCost(cost);
        }
        handCard.OrNone()?.Obj.SetActive(!isHerald);
        hrCard.OrNone()?.Obj.SetActive(isHerald && !isSkill);
        hrSkillCard.OrNone()?.Obj.SetActive(isSkill);
        manaTooltipRoot.Show(!isHerald);
        Explain(widget, isSkill);
        battleTypeRoot.Show(widget.CardType == enumCardType.CREATURE);
        classType.Say(widget.CardProp?.GetTutorial_CardType_StringKey(isSkill));
        if (widget.CardType == enumCardType.CREATURE)
            battleType.Say(widget.CardProp?.TUTOR_ICON_DESC);
    }

    public void SetVislbe(bool isShown)
    {
        if (isShown)
            Show();
        else
            Hide();
    }

    public void SetVisible_HandCard(bool isShown) => ShowOne(handCard, isShown, true);

    public void SetVisible_HrCard(bool isShown) => ShowOne(hrCard, isShown, false);

    public void SetVisible_HrSkillCard(bool isShown) => ShowOne(hrSkillCard, isShown, false);

    public void Show() => Obj.SetActive(true);

    public void Hide()
    {
        selectedCard = null;
        selectedTransform = null;
        Obj.SetActive(false);
    }

    public void SetPivot() => Transform.LocalPosition = pivot;

    protected override void HookCreated() => instance_ = this;

    protected override void HookDestroyed()
    {
        if (instance_ == this)
            instance_ = null;
    }

    protected override void HookLate()
    {
        if (isUpdatePos && selectedCard.IsAlive() && selectedTransform.IsAlive())
            Transform.Position = selectedTransform.Position + pivot;
    }

    private void Explain(GameCard widget, bool isSkill)
    {
        if (widget.user?.gameMain_ is not { IsTutorial: true })
            return;
        cardDescRoot.Show(true);
        if (!isSkill)
            cardDescLabel.Say(widget.CardProp?.CARD_TOOLTIP);
        else if (widget.UnitProp is { } unit && DB.Instance.FindSkillProperty(unit.HR_SKILL_ID) is { } skill)
            cardDescLabel.Say(skill.SKILL_DESC);
    }

    private void ShowOne(GameCard? preview, bool isShown, bool hasMana)
    {
        preview.OrNone()?.Obj.SetActive(isShown);
        manaTooltipRoot.Show(hasMana);
    }
}
