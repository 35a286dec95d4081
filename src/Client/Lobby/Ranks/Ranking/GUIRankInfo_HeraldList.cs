using K.Utils;

namespace RuneClash.Lobby;

/// <summary>Lists the Heralds. A click on one shows the players who have won most with him.</summary>
public sealed class GUIRankInfo_HeraldList : Component
{
    public UIReuseScrollView? m_ScrollView;

    private List<CardProperty> heralds = [];
    private Action<int>? chosen;
    private int chosenId;

    /// <param name="slotClickAct">
    /// Called with the id of a Herald when the player chooses him. Also called at once, with the last choice or else the first Herald.
    /// </param>
    public void Refresh(Action<int> slotClickAct)
    {
        chosen = slotClickAct;
        heralds =
        [
            .. DB
                .Instance.FindAllHRBaseCardList()
                .Where(static herald =>
                    DB_OutGame.Instance.FindHrSchedulerProp(herald.CARD_BASE_ID) is { USEABLE: 1 } plan
                    && KServerTime.GetLeftTimeSec(plan.GetStartDate()) <= 0
                ),
        ];
        if (heralds.Count == 0)
            return;
        Choose(heralds.Exists(herald => herald.CARD_ID == chosenId) ? chosenId : heralds[0].CARD_ID);
    }

    public void Close() => chosenId = 0;

    private void Choose(int id)
    {
        chosen?.Invoke(id);
        Mark(id);
    }

    /// <summary>Marks a Herald as the chosen one, without a call of <see cref="chosen"/>.</summary>
    public void Mark(int id)
    {
        chosenId = id;
        m_ScrollView
            .OrNone()
            ?.Init(
                heralds.Count,
                (item, index) =>
                {
                    if (index < heralds.Count)
                        item.GetContent<GUIRank_HeraldItemSlot>()?.SetInfo(heralds[index], heralds[index].CARD_ID == chosenId, Choose);
                },
                scrollType: GUIScrollViewScrollType.Stay
            );
    }
}

public sealed class GUIRank_HeraldItemSlot : cUIScrollListBase
{
    public UISprite? Spr_HRIcon;
    public UILabel? Label_Name;
    public SceneObject? Obj_Select;

    private int id;
    private Action<int>? clicked;

    public void SetInfo(CardProperty table, bool isSelect, Action<int> clickAct)
    {
        (id, clicked) = (table.CARD_ID, clickAct);
        Pictures.ShowHerald(Spr_HRIcon, id, DB.Instance.GetDefaultHrSkinId(id));
        Label_Name.Write(table.GetCARD_NAME());
        Obj_Select.Show(isSelect);
    }

    [TrellisEventHandler]
    public void OnClick() => clicked?.Invoke(id);
}
