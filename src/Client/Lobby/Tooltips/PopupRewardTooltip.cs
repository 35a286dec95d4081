using K.Utils;
using Math = System.Math;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupRewardTooltip() : NoteShell("ui/popup/PopupRewardTooltip");

/// <summary>
/// Explains a reward, and tells what a box or ticket can contain. The next click closes it, but a click on a card or costume of a ticket
/// shows its details instead.
/// </summary>
public sealed class PopupRewardTooltip : GUITooltip
{
    /// <param name="target">The tooltip is placed beside this.</param>
    public readonly record struct OpenParam(Transform target, REWARD_TYPE type, int value)
    {
        /// <summary>The player's rank. A box contains more at a higher rank.</summary>
        public int rankId { get; init; }

        /// <summary>Number of boxes of this kind. The tooltip describes what all of them contain together.</summary>
        public int boxes { get; init; } = 1;

        /// <summary>Whether to show a picture of the box, for example when two boxes are compared.</summary>
        public bool isBoxVisible { get; init; }

        public bool notUseDesc { get; init; }

        /// <summary>Replaces the name of the reward.</summary>
        public string? customName { get; init; }

        /// <summary>
        /// Number of battles played, out of the <see cref="remainCount"/> that the reward needs. The tooltip shows a progress bar until all
        /// are played. Only a demo sets both values.
        /// </summary>
        public int playCount { get; init; }

        public int remainCount { get; init; }
    }

    /// <summary>Cards of one rarity in a box.</summary>
    [Authored]
    public sealed class CountPart
    {
        public SceneObject? rootToggle;
        public UILabel? countLabel;
        public UISprite? cardSprite;
    }

    private const int Margin = 26;
    private const int LeastWidth = 240;

    /// <summary>The background. Its size follows the contents.</summary>
    public UISprite? ground;

    /// <summary>Places all parts one below the other.</summary>
    public Table? parts;

    public UILabel? nameLabel;
    public UILabel? descLabel;
    public UILabel? goldLabel;
    public UILabel? percentLabel;
    public UILabel? remaininglbl;
    public SceneObject? gold;
    public SceneObject? bonus;
    public SceneObject? select;
    public SceneObject? rankInfo;
    public UISprite? boxSprite;
    public UISprite? bonusSprite;
    public Table? goldTable;
    public Table? partTable;
    public Table? bonusTable;
    public List<CountPart> partList = [];
    public ProgressBar? progressBar;
    public Grid? selectGrid;

    /// <summary>Template for the rewards that a ticket can give.</summary>
    public RewardTooltipCard? selectPart;

    private readonly List<RewardTooltipCard> cards = [];
    private Transform? target;
    private Vec2 srcPivot;
    private Vec2 destPivot;

    /// <summary>The frame in which the tooltip was last closed.</summary>
    private int frame = -1;

    /// <summary>
    /// The click that closes the tooltip also reaches the clicked object, so a click on another reward explains that reward at once.
    /// </summary>
    protected override bool TakesTouch => false;

    public static OpenParam CreateOpenParam(Transform target, REWARD_TYPE type, int value) => new(target, type, value);

    /// <summary>Explains a reward for the player's own rank. For a card, opens the window with its details instead.</summary>
    public static void Open(Transform target, REWARD_TYPE type, int value) =>
        Open(CreateOpenParam(target, type, value) with { rankId = MainSystem.userData.rankID });

    /// <param name="onOpenEvent">Runs before the tooltip is filled, and can change its position.</param>
    public static void Open(OpenParam param, Action<PopupRewardTooltip>? onOpenEvent = null)
    {
        if (param.type == REWARD_TYPE.CARD && MainSystem.userData.IsHaveCard(param.value))
            SceneLobby.ShowCardInfoDetail(OutGameCardDatas.Own(param.value), enumPrevUIType.reward);
        else if (param.type == REWARD_TYPE.CARD)
            SceneLobby.ShowCardInfoSimple(DB.Instance.FindCardProperty(param.value));
        else
            Open(
                param.target,
                tooltip =>
                {
                    onOpenEvent?.Invoke(tooltip);
                    tooltip.Refresh(param);
                }
            );
    }

    public static void OpenOnlyText(Transform target, string title, string text) =>
        Open(
            target,
            tooltip =>
            {
                tooltip.Clear();
                tooltip.SetTexts(title, text);
                tooltip.Fit();
            }
        );

    public void SetSrcPivot(Vec2 pivot) => srcPivot = pivot;

    public void SetDestPivot(Vec2 pivot) => destPivot = pivot;

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        (srcPivot, destPivot) = (new(0.5f, 0), new(0.5f, 1));
    }

    public override void onClose()
    {
        base.onClose();
        frame = Clock.Frame;
    }

    /// <summary>Listens for clicks again after the window with the details of a card was closed.</summary>
    public override void onVisible()
    {
        base.onVisible();
        Listen(true);
    }

    public void Refresh(OpenParam param)
    {
        Clear();
        CommonReward.GetNameAndDesc(param.type, param.value, out string name, out string desc);
        string title =
            !string.IsNullOrEmpty(param.customName) ? param.customName
            : param.boxes > 1 ? $"{param.boxes} × {name}"
            : name;
        SetTexts(title, param.notUseDesc ? "" : desc);
        if (param.type == REWARD_TYPE.SELECT_TICKET)
            ShowTicket(param.value);
        else if (param.type == REWARD_TYPE.RANDOM_BOX && DB_OutGame.Instance.FindRandomBoxInfoProperty(param.value) is { } box)
            ShowBox(box, param);
        bool isPlaying = param.playCount < param.remainCount;
        rankInfo.Show(isPlaying);
        if (isPlaying && progressBar.IsAlive())
            progressBar.value = (float)param.playCount / param.remainCount;
        remaininglbl.Write($"{param.playCount}/{param.remainCount}");
        Fit();
    }

    protected override void OnClicked(SceneObject? go)
    {
        if (cards.Find(card => card.Obj == go)?.Open() == true)
            Listen(false);
        else
            base.OnClicked(go);
    }

    /// <summary>Opens the tooltip beside the target, unless the same click has just closed the tooltip of this target.</summary>
    private static void Open(Transform target, Action<PopupRewardTooltip> fill)
    {
        if (
            MainSystem.GUIMgr.GetUI<GUIWindow_PopupRewardTooltip>()?.GetUI<PopupRewardTooltip>() is { } last
            && last.frame == Clock.Frame
            && last.target == target
        )
        {
            last.target = null;
            return;
        }
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupRewardTooltip>(window =>
        {
            if (window.GetUI<PopupRewardTooltip>() is not { } tooltip)
                return;
            tooltip.target = target;
            fill(tooltip);
            TooltipPlace.Put(tooltip.Transform, tooltip.ground, tooltip.srcPivot, target, tooltip.destPivot);
        });
    }

    private void Clear()
    {
        foreach (
            SceneObject? part in (ReadOnlySpan<SceneObject?>)
                [gold, bonus, select, rankInfo, partTable.OrNone()?.Obj, boxSprite.OrNone()?.Obj]
        )
            part.Show(false);
        foreach (RewardTooltipCard card in cards)
            Engine.DestroyNow(card.Obj);
        cards.Clear();
    }

    private void SetTexts(string title, string text)
    {
        nameLabel.WriteOrHide(title);
        descLabel.WriteOrHide(text);
    }

    private void ShowBox(RandomBoxInfoProperty box, OpenParam param)
    {
        boxSprite.Show(param.isBoxVisible);
        Pictures.Show(boxSprite, box.ATLAS, box.IMAGE);
        // the best rank counts, even if the player has lost it since
        int rank = int.Max(param.rankId, MainSystem.userData.TopRank);
        if (
            box.BOX_UI_TYPE != RandomBoxInfo_UIType.Box
            || DB_OutGame.Instance.FindRandomBoxCompositionProperty(param.value, rank) is not { } row
        )
            return;
        gold.Show(row.GOLD_MIN != 0 || row.GOLD_MAX != 0);
        goldLabel.Write(CommonReward.GetGoldText(row, rank, param.boxes));
        (int[] counts, int[] chances) = CommonReward.CardsIn(row, rank);
        ShowCounts([.. counts.Select(count => count * param.boxes)]);
        // the rarest card that the box can contain in addition
        int best = Array.FindLastIndex(chances, static chance => chance != 0);
        bonus.Show(best >= 0);
        if (best < 0)
            return;
        // the chance that at least one of the boxes contains it
        double chance = 1 - Math.Pow(1 - (chances[best] / 10000.0), param.boxes);
        percentLabel.Say("COMMON_DATATYPE2", StringTable.GetNumber("0.##", chance * 100));
        Pictures.Show(bonusSprite, "Ui_Card_02", Pictures.Backs[best]);
    }

    private void ShowCounts(int[] counts)
    {
        partTable.Show(Array.Exists(counts, static count => count != 0));
        for (int i = 0; i < partList.Count; i++)
        {
            int count = counts[i];
            partList[i].rootToggle.Show(count != 0);
            partList[i].countLabel.Say("COMMON_DATATYPE3", count);
            // from three cards on, there is a picture with several cards
            Pictures.Show(partList[i].cardSprite, "Ui_Card_02", count >= 3 ? Pictures.Backs[i] + "s" : Pictures.Backs[i]);
        }
    }

    private void ShowTicket(int ticket)
    {
        foreach (SelectTicketRewardGroupProperty row in DB_OutGame.Instance.FindSelectTicketRewardGroupPropertyList(ticket) ?? [])
        {
            RewardTooltipCard made = UiTree.Add(selectGrid!.Transform, selectPart!.Obj).Get<RewardTooltipCard>()!;
            made.Obj.SetActive(true);
            made.SetData(row);
            cards.Add(made);
        }
        select.Show(cards.Count > 0);
    }

    /// <summary>Sets the sizes, beginning with the inner parts, because the size of the background depends on them.</summary>
    private void Fit()
    {
        selectGrid.OrNone()?.Reposition();
        foreach (Table? row in (ReadOnlySpan<Table?>)[goldTable, partTable, bonusTable, parts])
            row.OrNone()?.Reposition();
        if (!ground.IsAlive() || !parts.IsAlive())
            return;
        Box content = UiBounds.Of(parts.Transform, Transform);
        ground.width = Math.Max(LeastWidth, (int)(content.Max.X - content.Min.X) + 2 * Margin);
        ground.height = (int)(content.Max.Y - content.Min.Y) + 2 * Margin;
        ground.Transform.LocalPosition = (content.Min + content.Max) / 2;
    }
}
