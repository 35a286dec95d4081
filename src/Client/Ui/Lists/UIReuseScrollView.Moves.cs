namespace RuneClash.Ui;

public partial class UIReuseScrollView
{
    private const float Strong = 100;
    private const float Gentle = 5;

    /// <summary>Where the object stands when an entry is in the middle of the view, or as near to it as the list reaches.</summary>
    public Vec3 GetScrollOffsetByIndex(int index)
    {
        if (this.panel is not { } panel)
            return default;
        Vec3 place = PlaceOf(index);
        Vec3 wanted = firstPosition + new Vec3(panel.clipRegion.X, panel.clipRegion.Y, 0) - place;
        Vec3 now = Transform.LocalPosition;
        // Where an entry rests in the middle, the first and the last do too.
        bool isFree = Obj.Get<SnapToChild>() is { IsLive: true };
        int lines = (itemCount + Lines - 1) / Lines;
        return IsHorizontal
            ? new(
                isFree
                    ? wanted.X
                    : Math.Clamp(wanted.X, firstPosition.X - MathF.Max(0, lines * ScaledCellWidth - panel.clipRegion.Z), firstPosition.X),
                now.Y,
                0
            )
            : new(
                now.X,
                isFree
                    ? wanted.Y
                    : Math.Clamp(wanted.Y, firstPosition.Y, firstPosition.Y + MathF.Max(0, lines * ScaledCellHeight - panel.clipRegion.W)),
                0
            );
    }

    /// <summary>Springs there, at once or so that the eye can follow.</summary>
    public void MoveToIndex(int index, bool isImmediately)
    {
        if (mList.Count == 0)
            return;
        SpringPanel.Begin(Obj, TargetOf(index), isImmediately ? Strong : Gentle, UpdateCurrentPosition);
    }

    public void MoveToLastIndex() => SetDragAmount(1, IsHorizontal ? 0 : 1, true);

    /// <summary>There in this very call.</summary>
    /// <param name="restrictBound">Springs back when that leaves a gap.</param>
    public void MoveByIndex(int index, bool restrictBound)
    {
        SpringPanel.MoveImmediateWithInitialize(Obj, TargetOf(index));
        UpdateCurrentPosition();
        if (restrictBound)
            RestrictToView(false);
    }

    /// <summary>Restores a list at an entry, or by a distance that was noted.</summary>
    public void MoveByIndex(int index, float pos)
    {
        NotePosition();
        if (itemCount <= (IsHorizontal ? GetMaxCol() : GetMaxRow()) || this.panel is not { } panel)
            return;
        int lines = (itemCount + Lines - 1) / Lines;
        int line = (index + Lines - 1) / Lines;
        Vec3 now = Transform.LocalPosition;
        Vec3 move = IsHorizontal
            ? new(
                Math.Clamp(pos != 0 ? pos - now.X : -line * ScaledCellWidth, MathF.Min(0, panel.clipRegion.Z - lines * ScaledCellWidth), 0),
                0,
                0
            )
            : new(
                0,
                Math.Clamp(
                    pos != 0 ? pos - now.Y : line * ScaledCellHeight,
                    0,
                    MathF.Max(0, lines * ScaledCellHeight - panel.clipRegion.W)
                ),
                0
            );
        base.MoveRelative(move);
        if (mList.Count > 0)
        {
            if (index > itemCount - mList.Count)
                Reassign(itemCount - 1, -1);
            else
                Reassign(Math.Max(index, 0), 1);
        }
        before = Scrolled;
        Settle();
    }

    /// <summary>Where an entry stands in the world, or would stand.</summary>
    public Vec3 GetObjectOffset(int _index)
    {
        if (Head?.Target is not { } head || !head.IsAlive())
            return default;
        // Before and behind the list the cells go on.
        int line = (int)MathF.Floor((float)_index / Lines);
        int place = _index - line * Lines;
        Vec3 size = Transform.WorldScale;
        Vec3 from = PlaceOf(HeadIndex);
        Vec3 to =
            PlaceOf(0)
            + (
                IsHorizontal
                    ? new(line * ScaledCellWidth, -place * ScaledCellHeight, 0)
                    : new Vec3(place * ScaledCellWidth, -line * ScaledCellHeight, 0)
            );
        return head.Transform.Position + (to - from) * size;
    }

    /// <summary>One entry more at the end of a list that is short enough to be shown whole.</summary>
    public UIListItem? AddItem(ChangeIndexDelegate callback, EndBoundDelegate? callback2 = null)
    {
        if (mList.Count == 0)
        {
            Init(1, callback, callback2);
            return Head;
        }
        SetTemplate(mList.Count + 1);
        UpdateListCount();
        UIListItem added = mList[^1];
        added.SetIndex(mList.Count - 1);
        callback(added, added.Index);
        UpdatePosition();
        ResetPosition();
        return added;
    }

    /// <summary>The entries behind it move up.</summary>
    public void RemoveItem(UIListItem? item)
    {
        if (item == null || !mList.Contains(item))
            return;
        bool wasLast = item == Tail || Tail!.Index >= itemCount - 2;
        int first = Math.Min(HeadIndex, item.Index);
        mList.Remove(item);
        itemCount--;
        bool isNeeded = mList.Count < GetMakeCount();
        if (isNeeded)
            mList.Add(item);
        else
            Engine.DestroyNow(item.Target);
        SetTemplate(itemCount);
        first = Math.Max(0, Math.Min(first, itemCount - mList.Count));
        for (int i = 0; i < mList.Count; i++)
            Give(mList[i], first + i);
        if (mList.Count == 0)
            return;
        if (isNeeded && wasLast)
            RestrictToView(false);
        Settle();
    }

    public override void ScrollByItemCount(int itemCount) => ResetPosition();

    /// <summary>Across the way that the list scrolls it stays where it is.</summary>
    private Vec3 TargetOf(int index)
    {
        Vec3 now = Transform.LocalPosition;
        Vec3 wanted = GetScrollOffsetByIndex(Math.Clamp(index, 0, Math.Max(0, itemCount - 1)));
        return new(canMoveHorizontally ? wanted.X : now.X, canMoveVertically ? wanted.Y : now.Y, 0);
    }
}
