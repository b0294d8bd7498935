using Microsoft.Data.Sqlite;

namespace Lumo.Server.Data;

/// <summary>
/// A connection that keeps its statements prepared. Values stand in a statement as ?1, ?2 and so on, never as text.
/// </summary>
internal sealed class Sql : IDisposable
{
    const int BusySeconds = 5;

    readonly SqliteConnection _connection;
    readonly Dictionary<string, SqliteCommand> _prepared = [];

    static Sql()
    {
        // Counting the memory that is in use takes a lock, for which readers would wait most of the time.
        SQLitePCL.Batteries_V2.Init();
        SQLitePCL.raw.sqlite3_config(SQLitePCL.raw.SQLITE_CONFIG_MEMSTATUS, 0);
    }

    public Sql(string path)
    {
        var settings = new SqliteConnectionStringBuilder
        {
            DataSource = path,
            Pooling = false,
            DefaultTimeout = BusySeconds,
        };
        _connection = new SqliteConnection(settings.ToString());
        _connection.Open();
    }

    /// <summary>Answers the number of changed rows.</summary>
    public int Run(string statement, params ReadOnlySpan<object?> values) =>
        Prepare(statement, values).ExecuteNonQuery();

    /// <summary>Answers the id of the new row.</summary>
    public long Insert(string statement, params ReadOnlySpan<object?> values)
    {
        Run(statement, values);
        return Number("SELECT last_insert_rowid()");
    }

    /// <summary>The first value of the first row; 0 without one.</summary>
    public long Number(string query, params ReadOnlySpan<object?> values) =>
        Prepare(query, values).ExecuteScalar() as long? ?? 0;

    public string? Text(string query, params ReadOnlySpan<object?> values) =>
        Prepare(query, values).ExecuteScalar() as string;

    public bool Any(string query, params ReadOnlySpan<object?> values) =>
        Prepare(query, values).ExecuteScalar() != null;

    public T? Row<T>(string query, Func<SqliteDataReader, T> read, params ReadOnlySpan<object?> values) where T : class
    {
        using var rows = Prepare(query, values).ExecuteReader();
        return rows.Read() ? read(rows) : null;
    }

    public List<T> Rows<T>(string query, Func<SqliteDataReader, T> read, params ReadOnlySpan<object?> values)
    {
        var all = new List<T>();
        using var rows = Prepare(query, values).ExecuteReader();
        while (rows.Read())
        {
            all.Add(read(rows));
        }

        return all;
    }

    /// <summary>Several statements that run once.</summary>
    public void Script(string statements)
    {
        using var command = new SqliteCommand(statements, _connection);
        command.ExecuteNonQuery();
    }

    public T Transaction<T>(string begin, Func<Sql, T> work)
    {
        Run(begin);
        try
        {
            var result = work(this);
            Run("COMMIT");
            return result;
        }
        finally
        {
            // After some failures, a full disk among them, SQLite has rolled back by itself.
            if (SQLitePCL.raw.sqlite3_get_autocommit(_connection.Handle) == 0) Run("ROLLBACK");
        }
    }

    public void Dispose()
    {
        foreach (var command in _prepared.Values)
        {
            command.Dispose();
        }

        _connection.Dispose();
    }

    SqliteCommand Prepare(string statement, ReadOnlySpan<object?> values)
    {
        if (!_prepared.TryGetValue(statement, out var command))
        {
            _prepared[statement] = command = new SqliteCommand(statement, _connection);
            for (var number = 1; number <= values.Length; number++)
            {
                command.Parameters.Add(new SqliteParameter { ParameterName = $"?{number}" });
            }
        }

        for (var i = 0; i < values.Length; i++)
        {
            command.Parameters[i].Value = values[i] ?? DBNull.Value;
        }

        return command;
    }
}
