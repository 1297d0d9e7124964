namespace Harbour.Game;

/// <summary>The player's mails.</summary>
public sealed partial class MailData;
