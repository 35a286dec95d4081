using K.Utils;

namespace RuneClash.Battle;

/// <summary>Shows the old and the new rank side by side, and what changes with them.</summary>
public sealed class InGameRankChange_Slot : Component
{
    public enum enumRankChange
    {
        None = 0,
        Up = 1,
        Down = 2,
    }

    public enumRankChange rankChangeState;
    public UISprite? curTier;
    public UILabel? curTierValue;
    public UISprite? nextTier;
    public UILabel? nextTierValue;
    public SceneObject? levelLimitedRoot;
    public UILabel? levelLimitedCur;
    public UILabel? levelLimitedNext;
    public SceneObject? guardianLevelRoot;
    public UILabel? guardianLevelCur;
    public UILabel? guardianLevelNext;

    /// <summary>Tells that there are new cards.</summary>
    public SceneObject? newUnlockCardDescRoot;

    /// <summary>Tells that the new rank limits the level of some of the player's cards.</summary>
    public SceneObject? anyConfigDescRoot;

    public void SetData(TierRankProperty? before, TierRankProperty? after, int topBefore, int topAfter)
    {
        Draw(curTier, curTierValue, before);
        Draw(nextTier, nextTierValue, after);
        int most = DB.Instance.GetMaxTierRankID();
        int above = OutGameConfigration.configData.LEVEL_UP_LIMITED_TOAST;
        Compare(levelLimitedRoot, levelLimitedCur, levelLimitedNext, Limit(before), Limit(after));
        Compare(guardianLevelRoot, guardianLevelCur, guardianLevelNext, before?.ID ?? 0, after?.ID ?? 0);
        // some ranks unlock no cards
        newUnlockCardDescRoot.Show(
            rankChangeState == enumRankChange.Up
                && topBefore != topAfter
                && DB.Instance.FindCardPropertyListWithUnlockRank(topAfter).Count > 0
        );
        anyConfigDescRoot.Show(rankChangeState == enumRankChange.Down && MainSystem.userData.isAnyConfigCard);

        int Limit(TierRankProperty? row) => row == null ? 0 : System.Math.Min(above + row.ID, most);
    }

    private static void Draw(UISprite? picture, UILabel? value, TierRankProperty? row)
    {
        if (picture.IsAlive())
        {
            picture.atlas = row == null ? null : MainSystem.AtlasManager.GetAtlas(row.ATLAS);
            picture.spriteName = row?.IMAGE ?? "";
        }
        if (!value.IsAlive())
            return;
        value.text = row == null ? "" : StringTable.GetFormat("TXT_RANK_NAME", row.INDEX);
        if (row != null)
            PlayerIconUtil.SetLabelColorByPreset(value, row.RANK_COLOR_PRESET);
    }

    /// <summary>Shows the old and the new value. Hides the line when they are equal, or when one of them is unknown (0).</summary>
    private static void Compare(SceneObject? line, UILabel? before, UILabel? after, int was, int becomes)
    {
        line.Show(was != becomes && was > 0 && becomes > 0);
        before.Write(Numerals.Of(was));
        after.Write(Numerals.Of(becomes));
    }
}
