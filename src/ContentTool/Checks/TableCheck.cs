using System;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using K.Logic;
using RuneClash.ContentTool.Tables;

namespace RuneClash.ContentTool.Checks;

/// <summary>Columns, cells and ids of the tables, and whatever they say about each other.</summary>
internal sealed class TableCheck(ContentCheck check)
{
    public void Run()
    {
        foreach ((string table, Type row) in TableRules.Rows)
        {
            if (!check.Has($"tables/{table}.csv"))
                check.Add($"tables/{table}.csv", "file", table, "the table is missing");
            else
                CheckShape(table, row);
        }
        foreach (Reference reference in TableRules.References)
            CheckReference(reference);
    }

    private void CheckShape(string table, Type rowType)
    {
        Sheet sheet = check.Tables[table];
        Dictionary<string, RowMember> fields = RowMember.Of(rowType);
        foreach (string column in sheet.Columns.Where(column => !fields.ContainsKey(column)))
            check.Add($"tables/{table}.csv", "line 1", column, "no such column" + Names.DidYouMean(column, fields.Keys));

        HashSet<int> ids = [];
        foreach (Sheet.Row row in sheet.Rows)
        {
            if (row.Cells.Length != sheet.Columns.Count)
                check.Add($"tables/{table}.csv", $"line {row.Line}", string.Join(',', row.Cells), $"has {row.Cells.Length} cells, the table {sheet.Columns.Count} columns");
            if (TableRules.Unique.Contains(table) && !ids.Add(row.Id))
                check.AddCell(table, row, sheet.Columns[0], "this id stands twice");
            foreach ((string column, string cell) in sheet.Columns.Zip(row.Cells))
            {
                if (fields.TryGetValue(column, out RowMember? member) && !Fits(cell, member.CellType))
                    check.AddCell(table, row, column, $"is no {(member.CellType == typeof(float) ? "number" : "whole number")}");
            }
        }
    }

    private static bool Fits(string cell, Type type) =>
        type == typeof(string) || (type == typeof(float)
            ? float.TryParse(cell, NumberStyles.Float, CultureInfo.InvariantCulture, out _)
            : int.TryParse(cell, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out _));

    private void CheckReference(Reference reference)
    {
        Sheet sheet = check.Tables[reference.Table];
        if (!sheet.Has(reference.Column))
            return;
        Sheet target = check.Tables[reference.Target];
        HashSet<int> known = target.Rows.Select(row => reference.TargetColumn == null ? row.Id : row.Int(reference.TargetColumn)).ToHashSet();
        foreach (Sheet.Row row in sheet.Rows)
        {
            int id = row.Int(reference.Column);
            if (id == 0 ? reference.Needed : !known.Contains(id))
                check.AddCell(reference.Table, row, reference.Column, $"names no row of {reference.Target}" + Names.Nearest(id, known));
        }
    }
}
