using Harbour.Engine;

namespace Harbour.Game;

// The units of the battle.
public partial class SceneBaseManager
{
    /// <summary>Everybody who fights, in the order in which they came; of them the player's heroes, their side and the others.</summary>
    public List<CharacterState> agents = [], players = [], friendly = [], enemy = [];

    /// <summary>Camps that belong to nobody, in battles of lanes.</summary>
    public List<CharacterState> wildMonster = [], wildMonsterRed = [];

    /// <summary>Models and effects that were loaded ahead, by name.</summary>
    [NotContent] public Dictionary<string, SceneObject> enemyModel = [];

    public List<EffectBlock> effectList = [];
    public List<SpawnMonster> spwanList = [];

    /// <summary>Deaths by row.</summary>
    [NotContent] public Dictionary<long, int> killDic = [];
    public int playerDeadNum;
    public BossChuChang? bossChuChang;

    /// <summary>The hero whom the player controls.</summary>
    public CharacterState? player => CharacterManager.playerCS.Alive();

    /// <summary>Makes the hero whom the player begins with.</summary>
    public CharacterState? CreateMainHero(HeroData hd, SceneObject parent, bool isSetMainHero) =>
        NotYet.Built<CharacterState?>("SceneBaseManager.CreateMainHero", null);

    /// <summary>Makes a hero of any side.</summary>
    public CharacterState? CreateBattleHero(CharacterData hd, SceneObject parent) =>
        NotYet.Built<CharacterState?>("SceneBaseManager.CreateBattleHero", null);

    /// <summary>Makes the player's heroes at the scene's places for them.</summary>
    public List<CharacterState> CreateMainHeros(int index) => NotYet.Built("SceneBaseManager.CreateMainHeros", new List<CharacterState>());

    /// <summary>Makes a monster that is ready to fight; null when it has no model.</summary>
    /// <param name="useLow">The simpler model will do.</param>
    public virtual CharacterState? CreateBattleMonster(MonsterData md, SceneObject parent, bool useLow) =>
        NotYet.Built<CharacterState?>("SceneBaseManager.CreateBattleMonster", null);

    /// <summary>The same for guests whose health the server keeps.</summary>
    public virtual CharacterState? CreateBattleMonster(MonsterData md, SceneObject parent, long maxhp, long curhp) =>
        NotYet.Built<CharacterState?>("SceneBaseManager.CreateBattleMonster", null);

    /// <summary>A unit joins the battle, or leaves it.</summary>
    public virtual void AddCs(CharacterState cs) => NotYet.Built("SceneBaseManager.AddCs");

    public virtual void RemoveCs(CharacterState cs) => NotYet.Built("SceneBaseManager.RemoveCs");

    /// <summary>Everybody stands still.</summary>
    public virtual void DisableComponents() => NotYet.Built("SceneBaseManager.DisableComponents");
}
