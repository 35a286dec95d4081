using System;
using Gantry;
using K.Logic;
using Trellis;

namespace RuneClash.Battle;

/// <summary>
/// Covers the screen while a scene makes ready: a plain face with a bar, or one that presents both players of the coming battle.
/// It lives as long as the hub.
/// </summary>
public sealed class LoadingBg : Component
{
    /// <summary>One player's place.</summary>
    [Authored]
    public sealed class Seat
    {
        public SceneObject? card;
        public UILabel? name;
    }

    /// <summary>Long enough to read both names.</summary>
    private const float PresentTime = 1.2f;

    public UISprite? loadingBarBG, loadingBar;
    public SceneObject? msgRoot;
    public UILabel? msg;
    public SceneObject? Obj_LegacyLoading;
    public AlphaTween? Obj_VersusLoading;
    public Seat own = new(), other = new();

    private Action? completeAct;

    /// <summary>Some face covers the screen.</summary>
    public bool IsLoading() => Obj_LegacyLoading is { Active: true } || IsVersusShown;

    public bool IsShow() => Obj.OwnActive;

    private bool IsVersusShown => Obj_VersusLoading.IsAlive() && Obj_VersusLoading.Obj.Active;

    public void ShowLegacy(bool show)
    {
        ShowMessage(false);
        Obj_LegacyLoading?.SetActive(show);
        SetLoadingValue(0);
        if (!IsVersusShown)
            Obj.SetActive(show);
    }

    public void SetLoadingValue(float value) => loadingBar?.fillAmount = value;

    public void AddLoadingValue(float value) => SetLoadingValue((loadingBar?.fillAmount ?? 0) + value);

    public void ShowMessage(bool visible) => msgRoot?.SetActive(visible);

    public void ShowMessage(string text)
    {
        msg?.text = text;
        ShowMessage(true);
    }

    /// <summary>Both players come into sight, or go.</summary>
    public void ActiveVersusBgFade(bool on)
    {
        ShowMessage(false);
        if (!Obj_VersusLoading.IsAlive() || (!on && !Obj_VersusLoading.Obj.Active))
            return;
        if (on)
        {
            ActivateVersus();
            Obj_VersusLoading.PlayForward();
        }
        else
        {
            Obj_VersusLoading.PlayReverse();
        }
        Obj_VersusLoading.ResetToBeginning();
        Obj_VersusLoading.onFinished.Set(on ? OnExcuteCompleteAct : EndVersus);
    }

    /// <param name="done">Runs when they are wholly there, or wholly gone.</param>
    public void ShowVersusBgFade(bool on, Action? done)
    {
        ActiveVersusBgFade(on);
        completeAct = done;
    }

    public void ShowVersusBgFadeImmediately()
    {
        ActivateVersus();
        Obj_VersusLoading?.ResetToEnd();
    }

    /// <returns>Seconds for which they are presented.</returns>
    public float ShowVersusLoading(GameUser? topUser, GameUser? bottomUser)
    {
        if (!IsVersusShown)
            ShowVersusBgFadeImmediately();
        Fill(own, bottomUser);
        Fill(other, topUser);
        return PresentTime;
    }

    /// <inheritdoc cref="ShowVersusLoading"/>
    public float ShowAiTrainingLoading(GameUser? topUser, GameUser? bottomUser, enumDifficulty difficulty) => ShowVersusLoading(topUser, bottomUser);

    public void OnExcuteCompleteAct()
    {
        Action? then = completeAct;
        completeAct = null;
        then?.Invoke();
    }

    /// <summary>The bar belongs to both faces and goes with the one that fades.</summary>
    protected override void HookLate() =>
        loadingBarBG?.alpha = Obj_LegacyLoading is { Active: true } ? 1 : Obj_VersusLoading?.value ?? 1;

    private void ActivateVersus()
    {
        Obj.SetActive(true);
        Obj_VersusLoading?.Obj.SetActive(true);
    }

    private void EndVersus()
    {
        OnExcuteCompleteAct();
        Obj_VersusLoading?.Obj.SetActive(false);
        Obj.SetActive(Obj_LegacyLoading is { OwnActive: true });
    }

    private static void Fill(Seat seat, GameUser? user)
    {
        if (user?.Deck.HeraldCard?.CardProp is not { } herald || !seat.card.IsAlive())
            return;
        seat.name?.text = user.NickName;
        Show("image", herald.CARD_IMAGE);
        Show("inner", "CARD_FRAME_IN_09");
        Show("color", $"CARD_FLAG_COLOR_{(int)herald.CARD_COLOR:00}");
        Show("frame", "CARD_FRAME_OUT_09");

        void Show(string part, string sprite) => seat.card!.Transform.Find(part)?.Obj.Get<UISprite>()?.spriteName = sprite;
    }
}
