using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>Opens SQLite files and says what is wrong with them.</summary>
static class SqliteFile
{
    const int ReadOnly = 8, Corrupt = 11, Full = 13, CannotOpen = 14, NoDatabase = 26;

    /// <summary>
    /// Extended codes for a part of the file that the disk can't read, for a file that ends too early, and for a full disk at the start.
    /// </summary>
    const int UnreadableSector = 266, ShortRead = 522, NoRoomForIndex = 4874;

    public static SqliteConnection Connect(string file)
    {
        var database = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = file, Pooling = false }.ToString());
        try
        {
            database.Open();
            return database;
        }
        catch (SqliteException error)
        {
            database.Dispose();
            throw Explain(error, file);
        }
    }

    public static object? Execute(SqliteConnection database, string sql)
    {
        using var command = database.CreateCommand();
        command.CommandText = sql;
        try
        {
            return command.ExecuteScalar();
        }
        catch (SqliteException error) when (!IsDamage(error))
        {
            throw Explain(error, database.DataSource);
        }
    }

    /// <summary>
    /// Describes the first damage in the structure of a database, or returns null. Without this check, SQLite may return too few records if
    /// a page is in the wrong place.
    /// </summary>
    public static string? FindDamage(SqliteConnection database)
    {
        try
        {
            return Execute(database, "PRAGMA quick_check(1)") is string result and not "ok" ? result.Split('\n')[^1] : null;
        }
        catch (SqliteException error) when (IsDamage(error))
        {
            return error.Message;
        }
    }

    /// <summary>Whether an error means that a file is damaged, and not just unavailable.</summary>
    public static bool IsDamage(Exception error) =>
        error is InvalidDataException or OverflowException or SqliteException { SqliteErrorCode: Corrupt or NoDatabase }
            or SqliteException { SqliteExtendedErrorCode: UnreadableSector or ShortRead };

    public static IOException Explain(SqliteException error, string file) => new(error.SqliteErrorCode switch
    {
        _ when error.SqliteExtendedErrorCode is Full or NoRoomForIndex => $"The disk is full: {file} can't be written.",
        ReadOnly => $"{file} can't be written: it or its folder is read-only.",
        CannotOpen => $"{file} can't be opened: it must be a file, in a folder that can be written to.",
        _ => $"{file} can't be used: {error.Message}",
    }, error);
}
