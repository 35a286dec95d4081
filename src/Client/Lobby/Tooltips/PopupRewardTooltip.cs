using K.Utils;
using Math = System.Math;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupRewardTooltip() : NoteShell("ui/popup/PopupRewardTooltip");

/// <summary>Explains a reward beside the place that was touched: what it is, and what may come of it. The next touch closes it.</summary>
public sealed class PopupRewardTooltip : GUITooltip
{
    /// <param name="target">What it stands beside.</param>
    public readonly record struct OpenParam(Transform target, REWARD_TYPE type, int value)
    {
        /// <summary>Boxes hold more at a higher rank.</summary>
        public int rankId { get; init; }

        /// <summary>How many of the same kind; what is told lies in all of them.</summary>
        public int boxes { get; init; } = 1;

        /// <summary>The box itself is not in sight.</summary>
        public bool isBoxVisible { get; init; }

        public bool notUseDesc { get; init; }

        /// <summary>In place of the reward's own name.</summary>
        public string? customName { get; init; }

        /// <summary>How far a season's games have come; the bar goes when all are played.</summary>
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

    /// <summary>Grows with what stands on it.</summary>
    public UISprite? ground;

    /// <summary>All parts, one below the other.</summary>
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

    /// <summary>One thing that a ticket can give; the others are copies of it.</summary>
    public RewardTooltipCard? selectPart;

    private readonly List<RewardTooltipCard> cards = [];
    private Transform? target;
    private Vec2 srcPivot;
    private Vec2 destPivot;
    private int frame = -1;

    /// <summary>Another reward is explained at once.</summary>
    protected override bool TakesTouch => false;

    public static OpenParam CreateOpenParam(Transform target, REWARD_TYPE type, int value) => new(target, type, value);

    /// <summary>Of the player's own rank. A card is shown in its own window, with his copies when he has it.</summary>
    public static void Open(Transform target, REWARD_TYPE type, int value) =>
        Open(CreateOpenParam(target, type, value) with { rankId = MainSystem.userData.rankID });

    /// <param name="onOpenEvent">May say where it stands.</param>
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
                tooltip.Tell(title, text);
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

    /// <summary>The card that was looked at is closed again.</summary>
    public override void onVisible()
    {
        base.onVisible();
        Listen(true);
    }

    public void Refresh(OpenParam param)
    {
        Clear();
        CommonReward.GetNameAndDesc(param.type, param.value, out string name, out string desc);
        Tell(
            !string.IsNullOrEmpty(param.customName) ? param.customName
                : param.boxes > 1 ? $"{param.boxes} × {name}"
                : name,
            param.notUseDesc ? "" : desc
        );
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

    /// <summary>A second touch on the same reward only closes it: the touch itself did so just before.</summary>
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

    private void Tell(string title, string text)
    {
        nameLabel.WriteOrHide(title);
        descLabel.WriteOrHide(text);
    }

    private void ShowBox(RandomBoxInfoProperty box, OpenParam param)
    {
        boxSprite.Show(param.isBoxVisible);
        Pictures.Show(boxSprite, box.ATLAS, box.IMAGE);
        // whoever has fallen since still gets what his best rank brings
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
        // the best that may come on top of them
        int best = Array.FindLastIndex(chances, static chance => chance != 0);
        bonus.Show(best >= 0);
        if (best < 0)
            return;
        percentLabel.Say("COMMON_DATATYPE2", StringTable.GetNumber("0.##", chances[best] / 100f));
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

    /// <summary>Inner parts first: the ground takes the size of all.</summary>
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
