using System;
using Gantry;

namespace RuneClash.Ui;

public enum enumFriendlyMatchToastType { Request_Personal, Request_Timeline, Response }

/// <summary>Short messages over everything else, one at a time.</summary>
public partial class Toast : Component
{
    public void ShowTop(string msg, bool attachTouchY, float duration, Action? close) { }

    public void ShowCenter(string msg, bool attachTouchY, float duration, Action? close) { }

    public void ShowInGameCenter(string msg, bool attachTouchY, float duration, Action? close) { }

    public void ShowCenterTouch(string msg, bool attachTouchY, float duration, bool touch, Action? close) { }

    public void CloseCenterTouch(bool forceClose, Action? close) => close?.Invoke();

    public void ShowProgress(string msg, int cur, int max, int add, Action? btnClick, Action? close) { }

    public void ShowFriendlyMatch(enumFriendlyMatchToastType type, string name, int level, long uId, Action? close) { }

    public bool IsOnBack() => false;

    public void OnBack() { }
}
