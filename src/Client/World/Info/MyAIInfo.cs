using Common;
using Engine;

namespace Client;

/// <summary>The behaviour of a computer-controlled character in a template, for authoring tools.</summary>
public class MyAIInfoBase : Component
{
    public List<MyAIStrategyInfoBase> myStrategyList = [];

    public virtual AIInfo? GetAIInfo() => null;
}

public sealed class MyAIInfo : MyAIInfoBase
{
    public AIInfo myAIInfo = new();

    public override AIInfo GetAIInfo() => myAIInfo;
}

/// <summary>A goal that a computer-controlled character can pursue.</summary>
public class MyAIStrategyInfoBase : Component
{
    public virtual AIStrategyInfo? GetAIInfo() => null;
}
