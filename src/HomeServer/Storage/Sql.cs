/*
 * Builds SQL commands with bound values. `Run` and `Number` dispose of their command themselves,
 * while a caller of `MakeCommand` has to do it.
 */
using Microsoft.Data.Sqlite;

namespace RuneClash.HomeServer;

/// <summary>Short forms for running SQL with parameters.</summary>
internal static class Sql
{
    public static SqliteCommand MakeCommand(this SqliteConnection file, string sql, params ReadOnlySpan<(string Name, object Value)> values)
    {
        SqliteCommand command = file.CreateCommand();
        command.CommandText = sql;
        foreach ((string name, object value) in values)
            command.Parameters.AddWithValue(name, value);
        return command;
    }

    public static void Run(this SqliteConnection file, string sql, params ReadOnlySpan<(string Name, object Value)> values)
    {
        using SqliteCommand command = file.MakeCommand(sql, values);
        // Runs all statements in the text, which share the parameters, as in `PlayerIndex.Store`.
        command.ExecuteNonQuery();
    }

    /// <returns>0 when there is no row, or when the value is NULL.</returns>
    public static long Number(this SqliteConnection file, string sql, params ReadOnlySpan<(string Name, object Value)> values)
    {
        using SqliteCommand command = file.MakeCommand(sql, values);
        // SQLite integers arrive as `long`. A `SUM` over no rows is NULL, so `PlayerIndex.Count`
        // gives 0 for an empty ranking.
        return command.ExecuteScalar() as long? ?? 0;
    }
}
