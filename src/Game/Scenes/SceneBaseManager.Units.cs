using Harbour.Engine;

namespace Harbour.Game;

// The units of the battle.
public partial class SceneBaseManager
{
    /// <summary>Models and effects that were loaded ahead, by name.</summary>
    [NotContent] public Dictionary<string, SceneObject> enemyModel = [];

    /// <summary>Makes a monster that is ready to fight; null when it has no model.</summary>
    /// <param name="useLow">The simpler model will do.</param>
    public virtual CharacterState? CreateBattleMonster(MonsterData md, SceneObject parent, bool useLow)
    {
        NotYet.Built("SceneBaseManager.CreateBattleMonster");
        return null;
    }
}
