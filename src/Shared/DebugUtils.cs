using System.Diagnostics.CodeAnalysis;

namespace Common;

/// <summary>Assertions that are also checked in release builds.</summary>
public static class DebugUtils
{
    /// <exception cref="InvalidOperationException">The condition is false.</exception>
    public static void Assert([DoesNotReturnIf(false)] bool condition, string message)
    {
        if (!condition) throw new InvalidOperationException(message);
    }

    public static void AssertPositive(float value, string message) => Assert(value > Const.Epsilon, message);
}
