using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Parts of a battle's screen that only some kinds show.</summary>
[Flags]
public enum ScreenParts
{
    None = 0, Player = 1, Clock = 2, Countdown = 4, Teams = 8, Court = 16, Point = 32, Waves = 64, Purse = 128, Coins = 256, Books = 512, Ward = 1024,
}

/// <summary>
/// What a kind of battle is: who sets off, who thinks how, what lies on the screen, where the player goes afterwards. Each kind lies with its
/// mode and tells only what is special about it. It can be asked before its scene is there, and keeps nothing.
/// </summary>
public partial class BattleKind
{
    public static partial BattleKind Of(SceneType kind);

    /// <summary>The kind of the running battle; outside battles an ordinary one.</summary>
    public static BattleKind Running => Of(SceneBaseManager.instance.Alive()?.sceneType ?? SceneType.NONE);

    /// <summary>The player's heroes who set off.</summary>
    public virtual HeroData?[] LineUp => Global.MainTeam();

    /// <summary>The health that a hero brings along from the fight before; null for all of it.</summary>
    public virtual int? HealthLeft(HeroData hero) => null;

    /// <summary>Who appears in its scene, to be loaded ahead.</summary>
    public virtual IEnumerable<HeroData?> Expected => LineUp;

    /// <summary>Two teams fight by themselves, and the player watches.</summary>
    public virtual bool IsWatched => false;

    /// <summary>A match between two bases, with the Sand Courts behind it.</summary>
    public virtual bool IsMatch => false;

    /// <summary>Towers aim at heroes with sacks of sand, too.</summary>
    public virtual bool TowersSling => false;

    /// <summary>The first calls bring the heroes behind the one who is steered.</summary>
    public virtual bool CallsTeam => false;

    /// <summary>Companions are there who obey orders.</summary>
    public virtual bool TakesOrders => false;

    /// <summary>The two orders to companions, as levels' rows count them behind the places of skills. Behind them stand the same skills once more, grown.</summary>
    public const int Focus = 5, Gather = 6;

    /// <summary>The player has learnt what a skill's place or an order is for. Until then it has no button, and the steered hero does without it.</summary>
    public static partial bool Knows(int lesson);

    /// <summary>The card of the story's level that is being fought, which the town opens for who leaves it: to set off with others, or better armed. Null elsewhere.</summary>
    public static partial object[]? CardOfLevel { get; }

    /// <summary>Its scene knows whether anybody fights.</summary>
    public virtual bool NotesFights => false;

    /// <summary>Something is to be guarded: bosses go for it.</summary>
    public virtual bool HasWard => false;

    /// <summary>There is room to lure somebody away: foes see far, call each other, and recover at home.</summary>
    public virtual bool HasRoom => false;

    /// <summary>What rows place waits for a cart, not for the player: walls let it pass, and whoever is behind them comes to it.</summary>
    public virtual bool WaitsForCart => false;

    /// <summary>Its scene itself says when somebody comes.</summary>
    public virtual bool CallsFoes => false;

    /// <summary>Time runs by the server's clock, and is up at its end.</summary>
    public virtual bool HasServerClock => false;

    /// <summary>How far a fallen player may look over the court: right, left, up, down; null where that doesn't matter.</summary>
    public virtual (float Right, float Left, float Up, float Down)? Outlook => null;

    /// <summary>The level whose rows say what comes with each act of its guests' fights.</summary>
    public virtual int ActsOf => GameLibrary.dungeonId;

    /// <summary>How much of the fight somebody large has still before them, as a share: their acts go by that.</summary>
    public virtual float Ahead(CharacterState guest) => guest.hpPercent;

    /// <summary>Somebody large has so many times the health of their row.</summary>
    public virtual float GuestsLast => 1;

    /// <summary>How often heroes on auto heed what somebody large marks; null for as often as anything else.</summary>
    public virtual float? CareOnAuto => null;

    /// <summary>What hurts the guests: blows, magic.</summary>
    public virtual bool BlowsHurt => true;

    public virtual bool MagicHurts => true;

    public virtual ScreenParts Parts => ScreenParts.Player;

    /// <summary>The template of the faces at the edge of the screen.</summary>
    public virtual string? TeamStrip => null;

    /// <summary>The picture that says at the start what it is about.</summary>
    public virtual string? Sign => null;

    /// <summary>The picture that says that somebody who is to be guarded is under attack.</summary>
    public virtual string? Warning => null;

    /// <summary>It runs on behind that picture: others don't wait, or ropes hold everybody back.</summary>
    public virtual bool GoesOnBehindSign => false;

    /// <summary>Gives a hero a mind, in kinds whose scenes don't do so by themselves.</summary>
    public virtual BasePlayerAI MindOf(CharacterState hero) => hero.Object.GetOrAddComponent<Player_AutoAI>();

    /// <summary>Whether such a hero keeps to a post, and whether they strike.</summary>
    public virtual (bool IsPatrol, bool IsAttack) Orders => (false, true);

    public virtual BasePlayerAI MindOfBoss(SceneObject boss) => boss.GetOrAddComponent<Boss_AI>();

    /// <param name="isFixed">It stands where the level puts it.</param>
    public virtual BasePlayerAI MindOfMonster(SceneObject monster, bool isFixed) => monster.GetOrAddComponent<Monster_AI>();

    /// <summary>The one line that says what it is about; null where stars do.</summary>
    public virtual string? GoalOf(SceneNode? level) => null;

    /// <summary>Adds what only this kind has on the screen.</summary>
    public virtual void Complete(SceneUIManager screen) { }

    /// <summary>Back to where the battle was entered from.</summary>
    public virtual void Leave(UITheBattle result) => result.GoOnWithTheStory();

    /// <summary>Once more.</summary>
    public virtual void Repeat(UITheBattle result) => result.OpenLevelAgain();
}

/// <summary>A battle of the player's team of up to three.</summary>
public class TeamKind : BattleKind
{
    public override HeroData?[] LineUp => Global.miniFightTeam;

    public override bool CallsTeam => true;

    public override bool TakesOrders => true;

    public override ScreenParts Parts => ScreenParts.None;

    public override string? TeamStrip => "ManyPeople";
}
