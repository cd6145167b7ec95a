using Base;
using Common;
using Engine;

namespace Client;

/// <summary>The bubble grows in front of the character that blows it.</summary>
public class BubbleScaleAction : BaseAction
{
    MyCharacter? myCharacter;

    protected override void StartImpl()
    {
        myCharacter = Find<MyCharacter>(((BubbleScaleActionEntity)myEntity).SourceId);
        UpdateImpl();
    }

    protected override void UpdateImpl()
    {
        var grow = (BubbleScaleActionEntity)myEntity;
        if (!myCharacter.IsAlive()) return;
        myObject.Obj.Position = myCharacter.Obj.Position + Space.Rotate(myCharacter.Obj.Rotation, grow.Offset) * grow.StartScale;
        var progress = grow.Time <= 0 ? 1 : MathF.Min(1, TimeManager.Instance.CalcTimeElapsed(grow.StartTime) / grow.Time);
        myObject.SetScale(grow.StartScale * float.Lerp(grow.FromScale, grow.ToScale, progress));
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        // The last frame was slightly before the end, so show the final size.
        if (HasExpired) UpdateImpl();
    }
}
