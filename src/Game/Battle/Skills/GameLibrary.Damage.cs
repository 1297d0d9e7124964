using Harbour.Engine;

namespace Harbour.Game;

// What a skill does to whom.
public partial class GameLibrary
{
    /// <summary>Notes what a cast is worth, as of now.</summary>
    public static void SetSkillDamageCharaData(ref CharacterData? characterData, SkillNode skillNode, CharacterState attackerCs) =>
        NotYet.Built("GameLibrary.SetSkillDamageCharaData");
}
