namespace Common;

/// <summary>Something wrong in a configuration file. Line 0 means the file as a whole.</summary>
public sealed record ConfigProblem(string File, int Line, string Message)
{
    public override string ToString() => Line > 0 ? $"{File}, line {Line}: {Message}" : $"{File}: {Message}";
}
