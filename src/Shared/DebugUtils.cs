using System.Diagnostics.CodeAnalysis;

namespace Common;

/// <summary>Checks that are never switched off.</summary>
public static class DebugUtils
{
    /// <exception cref="InvalidOperationException">The condition doesn't hold.</exception>
    public static void Assert([DoesNotReturnIf(false)] bool condition, string message)
    {
        if (!condition) throw new InvalidOperationException(message);
    }

    public static void AssertPositive(float value, string message) => Assert(value > Const.Epsilon, message);
}
