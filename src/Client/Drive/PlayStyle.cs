namespace Harbour.Client;

/// <summary>How somebody plays who steers a fight: <see cref="Steering"/> says what each does.</summary>
public enum PlayStyle { Middling, Good, Careless, Idle, Mashing, Still, Passing, Rooted, Late, Plain }
