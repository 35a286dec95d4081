namespace RuneClash.Ui;

public partial class GUICurvedScrollView
{
    private void Measure(Panel panel)
    {
        // 1 × 1 means that the size of the slots is not known yet.
        if (SlotWidth == 1 && SlotHeight == 1)
        {
            SceneObject sample = UiTree.Add(Transform, SlotPrefab!);
            sample.SetActive(true);
            if (sample.Get<GUIScrollViewChildBase>() is { } slot)
                (SlotWidth, SlotHeight) = (Math.Max(1, (int)slot.Width), Math.Max(1, (int)slot.Height));
            Engine.DestroyNow(sample);
        }
        MaxHorizontalRow = useCalcRowCount || IsHorizontal ? (int)panel.width / SlotWidth : manualHorizontalRow;
        MaxVerticalRow = Math.Max(1, useCalcRowCount || !IsHorizontal ? (int)panel.height / SlotHeight : manualVerticalRow);
        if (UseCurvedScrollView)
            (MaxHorizontalRow, MaxVerticalRow) = IsHorizontal ? (MaxHorizontalRow, 1) : (1, MaxVerticalRow);
        columns = UseCurvedScrollView ? 1 : Math.Max(1, IsHorizontal ? MaxVerticalRow : MaxHorizontalRow);
        lineCount = (itemCount + columns - 1) / columns;
        float share = 1;
        if (UseCurvedScrollView)
            share = (IsHorizontal ? slotOffsetX : slotOffsetY) / 100;
        itemSize = Math.Max(1, (int)(SlotLength * share));

        // If the list always stops with a line in the middle of the view, it needs free space at both ends. Without this space, the first
        // and the last line could not reach the middle.
        float beyond = UseCurvedScrollView || m_ForceUseCenterOnChild ? ViewLength / 2 : SlotLength / 2f;
        float end = Math.Max(0, lineCount - 1) * itemSize;
        Vec4 region = panel.clipRegion;
        ScrollView!.Content = IsHorizontal
            ? new(new(-beyond, region.Y - panel.height / 2, 0), new(end + beyond, region.Y + panel.height / 2, 0))
            : new(new(region.X - panel.width / 2, -end - beyond, 0), new(region.X + panel.width / 2, beyond, 0));
        Listen();
    }

    /// <summary>Creates the visible lines and a few more.</summary>
    private void MakeLines()
    {
        int needed = Math.Min(lineCount, (int)(ViewLength / itemSize) + 4);
        while (lines.Count < needed)
            lines.Add(new());
        foreach (Line line in lines)
        {
            while (line.Slots.Count < columns)
            {
                SceneObject made = UiTree.Add(Transform, SlotPrefab!);
                made.SetActive(true);
                GUIScrollViewChildBase slot = made.Get<GUIScrollViewChildBase>() ?? made.Add<GUIScrollViewChildBase>();
                slot.restriction = IsHorizontal ? DragItem.Restriction.Vertical : DragItem.Restriction.Horizontal;
                slot.SetActive(false);
                line.Slots.Add(slot);
            }
        }
    }

    /// <summary>Moves the lines to the part of the list that is visible. A line that gets another index is filled again.</summary>
    private void Arrange()
    {
        if (lines.Count == 0 || itemCount == 0 || Panel is not { } panel)
            return;
        int there = Math.Min(lines.Count, lineCount);
        int first = Math.Clamp((int)MathF.Round(Middle) - there / 2, 0, lineCount - there);
        for (int index = first; index < first + there; index++)
        {
            Line line = lines[index % there];
            bool isNew = line.Index != index;
            line.Index = index;
            for (int i = 0; i < columns; i++)
            {
                GUIScrollViewChildBase slot = line.Slots[i];
                int entry = index * columns + i;
                if (isNew)
                    Give(slot, entry);
                if (entry >= itemCount)
                    continue;
                (Vec3 place, float angle) = PlaceOf(index, i);
                slot.Transform.LocalPosition = place;
                slot.Transform.LocalEuler = new(0, 0, angle);
            }
        }
        ShowProgress();
    }

    private void Give(GUIScrollViewChildBase slot, int entry)
    {
        bool isUsed = entry < itemCount;
        (slot.Index, slot.IsUsingSlot) = (entry, isUsed);
        slot.SetActive(isUsed);
        if (isUsed)
            UICamera.Refill(Transform, () => update?.Invoke(slot.Obj, entry));
    }

    /// <summary>
    /// Position and angle of a slot. On an arc, they depend on its distance from the middle of the view. Only the slots of horizontal arcs
    /// are tilted.
    /// </summary>
    private (Vec3 Place, float Angle) PlaceOf(int line, int column)
    {
        Vec4 region = Panel!.clipRegion;
        float along = line * itemSize;
        if (!UseCurvedScrollView)
        {
            float distance = IsHorizontal ? Spread(Panel.height, SlotHeight) : Spread(Panel.width, SlotWidth);
            float across = (column - (columns - 1) / 2f) * distance;
            return (IsHorizontal ? new(along, region.Y - across, 0) : new(region.X + across, -along, 0), 0);
        }
        float away = along - Middle * itemSize;
        float lift = MathF.Abs(away) * slotHeightMultiply / posValue;
        if (!IsHorizontal)
            return (new(region.X - lift, -along, 0), 0);
        float angle = Math.Clamp(away / 3 / rotValue, -180, 180);
        float arm = itemSize * m_OffsetCorrection;
        (float sine, float cosine) = MathF.SinCos(angle * MathF.PI / 180);
        return (new(along + sine * arm, region.Y + lift + arm - cosine * arm, 0), angle);
    }

    /// <summary>
    /// Distance between the centres of neighbouring slots in a line. With <see cref="useCalcRowCount"/>, the free space is distributed
    /// evenly between the slots and at both edges.
    /// </summary>
    private float Spread(float room, int slot) => useCalcRowCount ? slot + (room - columns * slot) / (columns + 1) : slot;

    private void ShowProgress()
    {
        float share = lineCount > 1 ? Middle / (lineCount - 1) : 0;
        CurPageIndex = (int)((share >= 1 ? 0.99f : MathF.Max(share, 0)) * itemCount);
        if (!m_ScrollBar.IsAlive())
            return;
        if (m_ScrollBar is Slider { thumb: { } thumb })
            thumb.Obj.SetActive(MaxHorizontalRow + 1 < itemCount);
        m_ScrollBar.Set(share, true);
    }
}
