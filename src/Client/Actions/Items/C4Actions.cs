namespace Client;

// The interface shows how far he is; he himself only stands there until the server ends it.
public class PlaceC4Action : CharacterAction;
public class DisposeC4Action : CharacterAction;
