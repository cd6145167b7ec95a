using System.Runtime.CompilerServices;
using Common;

namespace ServerTests;

static class GameExtensions
{
    /// <summary>
    /// Changes the settings of a single match. All matches of a mode share the original, including those of tests that run at the same
    /// time.
    /// </summary>
    public static void ChangeInfo(this Game game, Action<GameInfo> change)
    {
        var copy = (GameInfo)MemberwiseClone(game.Info);
        change(copy);
        game.Info = copy;
    }

    [UnsafeAccessor(UnsafeAccessorKind.Method)]
    static extern object MemberwiseClone(object original);
}
