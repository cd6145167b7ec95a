/*
 * Wraps plain settings in components, so that scene objects can carry them. The sealed classes
 * mostly just fix the type parameter of a generic base, which gives each kind of settings its own
 * component type.
 */
using Common;
using Engine;

namespace Client;

public sealed class MyPhyCircleInfo : MyPhyInfo<PhyCircleInfo>;
public sealed class MyPhyPolygonInfo : MyPhyInfo<PhyPolygonInfo>;

public abstract class MyAIStrategyInfo<T> : MyAIStrategyInfoBase where T : AIStrategyInfo, new()
{
    public T myInfo = new();

    /// <summary>
    /// Returns the instance itself, so changes to the result also change this component.
    /// </summary>
    public override AIStrategyInfo GetAIInfo() => myInfo;
}

public sealed class MyAIStrategyInfo : MyAIStrategyInfo<AIStrategyInfo>;
public sealed class MyAIStrategyMonsterAttackInfo : MyAIStrategyInfo<AIStrategyMonsterAttackInfo>;
public sealed class MyAIStrategyMonsterEscapeInfo : MyAIStrategyInfo<AIStrategyMonsterEscapeInfo>;
public sealed class MyAIStrategyMonsterPartolInfo : MyAIStrategyInfo<AIStrategyMonsterPartolInfo>;
public sealed class MyAIStrategyMonsterRoamInfo : MyAIStrategyInfo<AIStrategyMonsterRoamInfo>;

/// <summary>A tag by which authoring tools find an object.</summary>
public sealed class MyEntityTag : Component
{
    public string myTag = "";
}

public sealed class MyCollectionInfo : Component
{
    public CollectionInfo myInfo = new();
}
