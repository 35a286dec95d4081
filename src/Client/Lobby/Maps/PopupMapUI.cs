namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupMapUI() : PopupShell("ui/popup/PopupMapUI");

/// <summary>Shows the board of a deck, and the values of its towers.</summary>
public class PopupMapUI : GUIWindowBase
{
    public UILabel? Label_MapName;
    public UILabel? Label_MapComment;
    public UISprite? Spr_MapColor;
    public UISprite? Spr_MapImage;

    /// <summary>Health, attack and range of the main tower.</summary>
    public UILabel[] mainInfo = [];

    /// <summary>Health, attack and range of the side towers.</summary>
    public UILabel[] subInfo = [];

    private int curRank;
    private Action? closeAction;

    protected MapProperty? Map { get; private set; }

    /// <summary>Shows the board of that colour in the player's tier.</summary>
    public void OnInit(enumCardColor color) => OnInit(DB.Instance.FindMapId(MainSystem.userData.tierID, color), 0, null);

    /// <param name="curRank">The rank that decides the level of the towers. 0 means the player's own.</param>
    /// <param name="closeAction">Runs when the window closes.</param>
    public void OnInit(int curMapId, int curRank, Action? closeAction)
    {
        (this.curRank, this.closeAction) = (curRank, closeAction);
        MainSystem.AddFrameDropFlag(MainSystem.enumFrameDropFlag.MapPreview, true);
        Show(curMapId);
    }

    public override void onClose()
    {
        MainSystem.RemoveFrameDropFlag(MainSystem.enumFrameDropFlag.MapPreview);
        Action? then = closeAction;
        closeAction = null;
        then?.Invoke();
        base.onClose();
    }

    protected virtual void Show(int mapId)
    {
        Map = DB.Instance.FindMapProperty(mapId);
        Label_MapName.Write(Map == null ? "" : StringTable.Get(Map.MAP_NAME));
        Label_MapComment.Write(Map == null ? "" : StringTable.Get(Map.MAP_DESC));
        Pictures.Show(Spr_MapImage, Map?.PREVIEW_ATLAS, Map?.PREVIEW_IMAGE);
        if (Map == null)
            return;
        Pictures.ShowColor(Spr_MapColor, Map.MAP_COLOR);
        int level = DB.Instance.FindTierRankProperty(curRank == 0 ? MainSystem.userData.rankID : curRank)?.GUARDIAN_LEVEL ?? 1;
        ShowTower(mainInfo, Map.MAIN_GUARDIAN_CARD_ID, level);
        ShowTower(subInfo, Map.SUB_GUARDIAN_CARD_ID, level);
    }

    private static void ShowTower(UILabel[] labels, int tower, int level)
    {
        if (
            labels.Length < 3
            || DB.Instance.FindUnitProperty(DB.Instance.FindUpGradeGuardianProperty(tower, level)?.UNIT_ID ?? 0) is not { } unit
        )
            return;
        labels[0].Write(StringTable.GetNumber("N0", unit.MAX_HP));
        labels[1].Write(StringTable.GetNumber("N0", unit.ATK));
        labels[2].Write(StringTable.GetNumber("N0", DB.Instance.FindSkillProperty(unit.SKILL_ID1)?.RANGE ?? 0));
    }
}
