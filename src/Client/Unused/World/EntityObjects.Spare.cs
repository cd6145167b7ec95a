/*
 * Adds properties to entities that return the world object of an entity in its specific type. Each
 * uses a conditional cast, so the result is null if there is no object or if it has another type.
 */
using Common;

namespace Client;

public static partial class EntityObjects
{
    extension(ItemEntity entity)
    {
        public Item? Item => entity.WorldObject as Item;
    }

    extension(AccessoryEntity entity)
    {
        public Accessory? Accessory => entity.WorldObject as Accessory;
    }

    extension(BubbleEntity entity)
    {
        public Bubble? Bubble => entity.WorldObject as Bubble;
    }

    extension(MatterRegionEntity entity)
    {
        public MatterRegion? MatterRegion => entity.WorldObject as MatterRegion;
    }

    extension(ExitEntity entity)
    {
        public Exit? Gate => entity.WorldObject as Exit;
    }

    extension(ActionBattleEntity entity)
    {
        public ActionBattleObject? ActionBattleObj => entity.WorldObject as ActionBattleObject;
    }
}
