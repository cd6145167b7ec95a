/*
 * Adds to the inherited monster points one point for the richest player, which is created once and
 * then only given a new target.
 */
using Engine;

namespace Client;

/// <summary>Shows monsters and the richest player.</summary>
public sealed class FreeFightMinimapManager : MonsterMiniMapManager
{
    MiniMapMoneyPoint? myMoneyPoint;

    public SceneObject myPointPrefab;
    public CharacterMoneyRecorder myRecorder;

    public override void Init()
    {
        base.Init();
        this.Listen(myRecorder, nameof(myRecorder.OnMoneyRankChanged), MoneyRankChangedHandler);
        MoneyRankChangedHandler();
    }

    void MoneyRankChangedHandler()
    {
        if (myMoneyPoint == null)
        {
            myMoneyPoint = myPointPrefab.Copy<MiniMapMoneyPoint>();
            MiniMapUI.Instance!.AddPoint(myMoneyPoint);
        }
        // Without a leader the target is null, which hides the point but keeps it for reuse.
        myMoneyPoint.Init(myRecorder.GetTop1Alive());
    }
}
