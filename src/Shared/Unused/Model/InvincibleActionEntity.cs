/*
 * Declares a type without members, which holds no state.
 */
namespace Common;

public class InvincibleActionEntity;
