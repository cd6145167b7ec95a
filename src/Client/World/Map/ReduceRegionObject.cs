using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>A region that shrinks step by step.</summary>
public sealed class ReduceRegionObject : RegionObject
{
    public float Scale { get; private set; } = 1;
    public ReduceRegionEntity? myReduceRegionEntity => myEntity as ReduceRegionEntity;

    public override void DoStart()
    {
        base.DoStart();
        Run(Reduce());
    }

    IEnumerator Reduce()
    {
        var entity = myReduceRegionEntity!;
        var info = entity.ReduceRegionInfo;
        while (true)
        {
            Scale = entity.CurrentScale;
            Obj.LocalScale = new(Scale, 1, Scale);
            if (Scale <= info.MinScale) yield break;
            yield return Wait.Seconds(info.ReduceTick);
        }
    }
}
