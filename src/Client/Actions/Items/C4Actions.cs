namespace Client;

// The interface shows the progress; the character only stands there until the server ends the action.
public class PlaceC4Action : CharacterAction;
public class DisposeC4Action : CharacterAction;
