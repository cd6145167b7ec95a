namespace Common;

/// <summary>An error in a configuration file. Line 0 means the whole file.</summary>
public sealed record ConfigProblem(string File, int Line, string Message)
{
    public override string ToString() => Line > 0 ? $"{File}, line {Line}: {Message}" : $"{File}: {Message}";
}
