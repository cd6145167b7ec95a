/*
 * Gives subclasses their object as an accessory, or null for other types.
 */
namespace Client;

public class AccessoryAction : BaseAction
{
    protected Accessory? myAccessory => myObject as Accessory;
}
