using System.Collections;
using K.Network;
using K.Utils;

namespace RuneClash.Battle;

// Lumen TV, also called the channel, shows battles of other players, one after another. The viewer can limit it to battles with a Herald of
// a chosen colour.
public sealed partial class SceneGame
{
    /// <summary>Tells the player that his own battle is shown on Lumen TV.</summary>
    public SceneObject? lumenTvActiveToastObj;

    /// <summary>Icon at the top left. It stays while the player's own battle is shown on Lumen TV.</summary>
    public SceneObject? lumenTvActiveObj;

    public SceneObject? lumenTvColorBtn;

    /// <summary>Slides the colour filter in and out.</summary>
    public PositionTween? lumenTvColorTween;

    /// <summary>
    /// The first button is for all colours. Each of the others is for one colour, in the order of <see cref="enumCardColor"/>.
    /// </summary>
    public List<LumenTVColorFilterSlot> lumenTvColorFilterSlots = [];

    public void RefreshLumenTv(bool isLumenTv)
    {
        lumenTvActiveToastObj.Show(isLumenTv);
        lumenTvActiveObj.Show(isLumenTv);
        topleftTable.OrNone()?.Reposition();
    }

    public void RefreshLumenTvColorFilter(bool forceActiveFalse)
    {
        CloseColorFilter();
        lumenTvColorTween.Show(false);
        lumenTvColorBtn.Show(!forceActiveFalse && GameMain_.IsObserve && Room.isLumenTV);
    }

    [TrellisEventHandler]
    public void RefreshCheckFilterColor()
    {
        if (lumenTvColorTween.OrNone() is not { } panel)
            return;
        panel.Obj.SetActive(true);
        panel.PlayForward();
        RefreshLumenColorFilterSlots();
        TrellisExtensions.RemoveClickDelegate(CameraOnClick_LumenTvFilterBG, false, true);
        TrellisExtensions.AddClickDelegate(CameraOnClick_LumenTvFilterBG, true);
    }

    public void RefreshLumenColorFilterSlots()
    {
        for (int i = 0; i < lumenTvColorFilterSlots.Count; i++)
            lumenTvColorFilterSlots[i].SetInfo(i == 0 ? enumCardColor.ALL : (enumCardColor)(1 << (i - 1)), OnClickLumenColorFilter);
    }

    /// <summary>The new filter applies from the next battle on.</summary>
    public void OnClickLumenColorFilter(enumCardColor color)
    {
        UserData.SettLumenTV_Colors(color);
        RefreshLumenColorFilterSlots();
        CloseColorFilter();
    }

    public void CameraOnClick_LumenTvFilterBG(SceneObject? clicked)
    {
        if (clicked == null || (!GantryObj.CheckTransform(lumenTvColorTween.OrNone()?.Transform, clicked) && clicked != lumenTvColorBtn))
            CloseColorFilter();
    }

    /// <summary>Leaves this battle and searches for the next one on Lumen TV.</summary>
    public void SearchNextLumenTv()
    {
        // the search would close the question whether to stop watching
        if (GameApplicationPause.IsAsking)
        {
            RunRoutine(SearchAfterAnswer());
            return;
        }
        MainSystem.NetClientForGame_.Init();
        MainSystem.NetClientForObserve_.Init();
        TcpClients.Instance.OnDisconnnect(GameMain_.IsObserve);
        MainSystem.UnLoadScene(static () =>
        {
            MainSystem.HideLoading();
            MainSystem.GUIMgr.ShowUI<GUIWindow_MatchingLumenTvBg>(static window =>
            {
                if (window.GetUI<MatchingLumenTvBg>() is not { } search)
                    return;
                search.Set(false);
                search.TryMatch();
            });
        });
    }

    private IEnumerator SearchAfterAnswer()
    {
        while (GameApplicationPause.IsAsking)
            yield return null;
        if (!MainSystem.SceneChanging)
            SearchNextLumenTv();
    }

    private void CloseColorFilter()
    {
        TrellisExtensions.RemoveClickDelegate(CameraOnClick_LumenTvFilterBG, false, true);
        if (lumenTvColorTween.OrNone() is { Obj.Active: true } panel)
            panel.PlayReverse();
    }
}
