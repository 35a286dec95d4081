namespace RuneClash.Ui;

/// <summary>Shows a list of data with one row for each element. The rows are copies of a template, which is hidden.</summary>
internal sealed class Rows<T>(T? template, Grid? grid)
    where T : Component
{
    private readonly List<T> rows = [];

    public T this[int index] => rows[index];

    public int Count { get; private set; }

    public void Show<TData>(IReadOnlyList<TData> data, Action<T, TData, int> fill)
    {
        template.Show(false);
        Count = template.IsAlive() && grid.IsAlive() ? data.Count : 0;
        if (grid.IsAlive())
            UICamera.Refill(grid.Transform, () => Fill(data, fill));
    }

    private void Fill<TData>(IReadOnlyList<TData> data, Action<T, TData, int> fill)
    {
        for (int i = 0; i < Count; i++)
        {
            if (i == rows.Count)
                rows.Add(UiTree.Add(grid!.Transform, template!.Obj).Get<T>()!);
            rows[i].Show(true);
            fill(rows[i], data[i], i);
        }
        for (int i = Count; i < rows.Count; i++)
            rows[i].Show(false);
        grid!.Reposition();
    }
}
