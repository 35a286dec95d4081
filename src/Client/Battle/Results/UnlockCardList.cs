using System;
using System.Collections.Generic;
using Gantry;
using K.Logic;
using Trellis;

namespace RuneClash.Battle;

/// <summary>Deals out the cards that a new rank opens.</summary>
public sealed class UnlockCardList : Component
{
    public Blueprint? tempCard;
    public Grid? cardGride;

    /// <summary>Seconds between two cards, and before a touch counts.</summary>
    public float delayEachTime = 0.2f, touchDelayTime = 2;

    private readonly List<UnlockedCard> unlockCardList = [];
    private List<CardProperty> unlockCardPropList = [];
    private Action? onExit;
    private float touchDelayTick;

    public void SetData(List<CardProperty> cards, Action? exit)
    {
        unlockCardPropList = [.. cards];
        unlockCardPropList.Sort(static (a, b) => (a.CARD_RARITY, a.COST, a.CARD_ID).CompareTo((b.CARD_RARITY, b.COST, b.CARD_ID)));
        onExit = exit;
    }

    public void Refresh()
    {
        foreach (UnlockedCard former in unlockCardList)
            Engine.DestroyNow(former.OrNone()?.Obj);
        unlockCardList.Clear();
        touchDelayTick = 0;
        if (tempCard == null || !cardGride.IsAlive())
            return;
        foreach (CardProperty card in unlockCardPropList)
        {
            if (UiTree.Add(cardGride.Transform, tempCard).Get<UnlockedCard>() is not { } shown)
                continue;
            shown.Play(card, unlockCardList.Count * delayEachTime);
            unlockCardList.Add(shown);
        }
        cardGride.Reposition();
    }

    /// <summary>Cards that are still on their way turn over at once.</summary>
    [TrellisEventHandler]
    public void OnExit()
    {
        if (touchDelayTick < touchDelayTime)
            return;
        foreach (UnlockedCard card in unlockCardList)
            card.OrNone()?.Finish();
        Action? exit = onExit;
        onExit = null;
        exit?.Invoke();
    }

    protected override void HookFrame()
    {
        if (touchDelayTick < touchDelayTime)
            touchDelayTick += Clock.Delta;
    }
}

/// <summary>A card that turns over when its time has come.</summary>
public sealed class UnlockedCard : Component
{
    private const string Turn = "turn";

    public UISprite? image, inner, color, frame;
    public UILabel? cost, title;
    public ClipPlayer? ani;

    private float wait;

    public void Play(CardProperty card, float delay)
    {
        if (image.IsAlive())
        {
            image.atlas = MainSystem.AtlasManager.GetAtlas(card.CARD_ATLAS);
            image.spriteName = card.CARD_IMAGE;
        }
        Show(inner, card.CARD_RARITY.GetCardInFrameSpriteName());
        Show(color, card.CARD_COLOR.GetCardColorFrameSpriteName());
        Show(frame, card.CARD_RARITY.GetCardOutFrameSpriteName());
        Write(cost, Numerals.Of(card.COST));
        Write(title, StringTable.Get(card.CARD_NAME_ID));
        wait = delay;
        ani.OrNone()?.Rewind(Turn);
        ani.OrNone()?.Sample();
        if (wait <= 0)
            ani.OrNone()?.Play(Turn);
    }

    public void Finish()
    {
        if (wait > 0)
            wait = float.Epsilon;
    }

    protected override void HookFrame()
    {
        if (wait > 0 && (wait -= Clock.Delta) <= 0)
            ani.OrNone()?.Play(Turn);
    }

    private static void Show(UISprite? sprite, string picture)
    {
        if (sprite.IsAlive())
            sprite.spriteName = picture;
    }

    private static void Write(UILabel? label, string text)
    {
        if (label.IsAlive())
            label.text = text;
    }
}
