using System;
using System.Collections.Generic;
using Gantry;
using K.HTTP;
using K.Logic;
using K.Utils;
using Trellis;

namespace RuneClash.Lobby;

/// <summary>What the player has just got, side by side.</summary>
public sealed class PopupRewardList : GUIWindowBase
{
    public Grid? grid;

    /// <summary>One thing: "icon" and, below it, "label".</summary>
    public SceneObject? template;

    private readonly List<SceneObject> shown = [];

    /// <param name="closeFunc">Runs also when there is nothing to show.</param>
    public static void Show(List<Reward>? rewards, Action? closeFunc)
    {
        if (rewards?.RemoveAll(static reward => !reward.IsActive()) == null || rewards.Count == 0)
        {
            closeFunc?.Invoke();
            return;
        }
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupRewardList>(window => window.GetUI<PopupRewardList>()?.OnShow(rewards, closeFunc));
    }

    public void OnShow(List<Reward> rewards, Action? closeFunc)
    {
        _closeFunc = closeFunc;
        Clear();
        foreach (Reward reward in rewards)
        {
            SceneObject one = UiTree.Add(grid!.Transform, template!);
            one.SetActive(true);
            shown.Add(one);
            CommonProperty? look = CommonReward.FindCommonProperty(reward.type, reward.id);
            Pictures.Show(one.Transform.Find("icon")?.Obj.Get<UISprite>(), look?.ATLAS, look?.IMAGE);
            int amount = reward.receive != 0 ? reward.receive : reward.amount;
            Pictures.Write(one.Transform.Find("label")?.Obj.Get<UILabel>(), amount > 1 ? amount.ToCommaString() : StringTable.Get(look?.NAME ?? ""));
        }
        grid!.Reposition();
        AudioManager.PlaySFXEtc(EnumSoundData.popup_ui);
    }

    public override void onCreate()
    {
        base.onCreate();
        template.OrNone()?.SetActive(false);
    }

    public override void onClose()
    {
        base.onClose();
        _closeFunc = null;
        Clear();
    }

    private void Clear()
    {
        foreach (SceneObject one in shown)
            Engine.DestroyNow(one);
        shown.Clear();
    }
}
