namespace RuneClash.Ui;

public partial class UIReuseScrollView
{
    /// <summary>Strengths of the springs that scroll to an entry.</summary>
    private const float Strong = 100;
    private const float Gentle = 5;

    /// <summary>
    /// The list scrolls by moving its own object. Returns the position of this object at which an entry is in the middle of the view, as
    /// far as the list allows it.
    /// </summary>
    public Vec3 GetScrollOffsetByIndex(int index)
    {
        if (this.panel is not { } panel)
            return default;
        Vec3 place = PlaceOf(index);
        Vec3 wanted = firstPosition + new Vec3(panel.clipRegion.X, panel.clipRegion.Y, 0) - place;
        Vec3 now = Transform.LocalPosition;
        // With a SnapToChild, the first and the last entry can be in the middle too.
        bool isFree = Obj.Get<SnapToChild>() is { IsLive: true };
        int lines = (itemCount + Lines - 1) / Lines;
        if (IsHorizontal)
        {
            float hiddenWidth = MathF.Max(0, lines * ScaledCellWidth - panel.clipRegion.Z);
            float x = isFree ? wanted.X : Math.Clamp(wanted.X, firstPosition.X - hiddenWidth, firstPosition.X);
            return new(x, now.Y, 0);
        }
        float hiddenHeight = MathF.Max(0, lines * ScaledCellHeight - panel.clipRegion.W);
        float y = isFree ? wanted.Y : Math.Clamp(wanted.Y, firstPosition.Y, firstPosition.Y + hiddenHeight);
        return new(now.X, y, 0);
    }

    /// <summary>Scrolls to an entry with a spring, which is very fast if <paramref name="isImmediately"/>.</summary>
    public void MoveToIndex(int index, bool isImmediately)
    {
        if (mList.Count == 0)
            return;
        SpringPanel.Begin(Obj, TargetOf(index), isImmediately ? Strong : Gentle, UpdateCurrentPosition);
    }

    public void MoveToLastIndex() => SetDragAmount(1, IsHorizontal ? 0 : 1, true);

    /// <summary>Jumps to an entry.</summary>
    /// <param name="restrictBound">Whether a spring closes a gap at either end of the list afterwards.</param>
    public void MoveByIndex(int index, bool restrictBound)
    {
        SpringPanel.MoveImmediateWithInitialize(Obj, TargetOf(index));
        UpdateCurrentPosition();
        if (restrictBound)
            RestrictToView(false);
    }

    /// <summary>
    /// Jumps to an entry. Only for lists that are at their beginning and have one entry in each line. Does nothing if there are no more
    /// entries than lines in the view.
    /// </summary>
    /// <param name="pos">
    /// The position to which the list's object moves, in the direction of scrolling. 0 = the position that shows the entry.
    /// </param>
    public void MoveByIndex(int index, float pos)
    {
        NotePosition();
        if (itemCount <= (IsHorizontal ? GetMaxCol() : GetMaxRow()) || this.panel is not { } panel)
            return;
        int lines = (itemCount + Lines - 1) / Lines;
        int line = (index + Lines - 1) / Lines;
        Vec3 now = Transform.LocalPosition;
        if (IsHorizontal)
        {
            float wanted = pos != 0 ? pos - now.X : -line * ScaledCellWidth;
            float hiddenWidth = MathF.Max(0, lines * ScaledCellWidth - panel.clipRegion.Z);
            base.MoveRelative(new(Math.Clamp(wanted, -hiddenWidth, 0), 0, 0));
        }
        else
        {
            float wanted = pos != 0 ? pos - now.Y : line * ScaledCellHeight;
            float hiddenHeight = MathF.Max(0, lines * ScaledCellHeight - panel.clipRegion.W);
            base.MoveRelative(new(0, Math.Clamp(wanted, 0, hiddenHeight), 0));
        }
        if (mList.Count > 0)
        {
            if (index > itemCount - mList.Count)
                Reassign(itemCount - 1, -1);
            else
                Reassign(Math.Max(index, 0), 1);
        }
        lastScrolled = Scrolled;
        Settle();
    }

    /// <summary>Position of an entry in world space, even if no row shows it.</summary>
    public Vec3 GetObjectOffset(int _index)
    {
        if (Head?.Target is not { } head || !head.IsAlive())
            return default;
        // The index may also be before the first entry or after the last one.
        int line = (int)MathF.Floor((float)_index / Lines);
        int place = _index - line * Lines;
        Vec3 size = Transform.WorldScale;
        Vec3 from = PlaceOf(HeadIndex);
        (int column, int row) = IsHorizontal ? (line, place) : (place, line);
        Vec3 to = PlaceOf(0) + new Vec3(column * ScaledCellWidth, -row * ScaledCellHeight, 0);
        return head.Transform.Position + (to - from) * size;
    }

    /// <summary>Adds an entry at the end. Only for lists that have a row for each entry, also for the new one.</summary>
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

    /// <summary>Removes the entry that a row shows. The entries after it close the gap.</summary>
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

    /// <summary>
    /// The position of the object after scrolling to an entry. It differs from the current position only in the direction in which the list
    /// scrolls.
    /// </summary>
    private Vec3 TargetOf(int index)
    {
        Vec3 now = Transform.LocalPosition;
        Vec3 wanted = GetScrollOffsetByIndex(Math.Clamp(index, 0, Math.Max(0, itemCount - 1)));
        return new(canMoveHorizontally ? wanted.X : now.X, canMoveVertically ? wanted.Y : now.Y, 0);
    }
}
