using Common;
using Engine;

namespace Client;

/// <summary>Base class for the rows of leaderboards.</summary>
public class TopUnit : Component
{
    /// <summary>The position, from 1, or -1 if the player isn't on the leaderboard.</summary>
    protected int myIndex;
    protected PlayerBriefInfo myInfo;

    public void Init(int position, PlayerBriefInfo info)
    {
        (myIndex, myInfo) = (position, info);
        FillData();
    }

    protected virtual void FillData() { }
}
