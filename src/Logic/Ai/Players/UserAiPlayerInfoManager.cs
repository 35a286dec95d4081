/*
 * Keeps a single settings object that SetAISetting and Clear overwrite in place, so a caller that
 * holds the result of GetAISetting sees later changes, too.
 */
namespace K.Logic;

/// <summary>The settings of the AI opponent in a match.</summary>
public sealed class UserAiPlayerInfoManager
{
    private readonly AISetting currentAISetting = new();

    public AISetting GetAISetting() => currentAISetting;

    public bool IsExistAi() => currentAISetting.aiType != enumAIType.NONE;

    public void SetAISetting(string judgeBT, enumDifficulty difficulty, enumAIType aiType, bool useServerAI) =>
        currentAISetting.SetAI(difficulty, judgeBT, aiType, useServerAI);

    public void Clear() => ClearTrainingAiInfo();

    public void ClearTrainingAiInfo() => currentAISetting.Clear();

    public sealed class AISetting
    {
        public enumDifficulty difficulty = enumDifficulty.None;
        /// <summary>
        /// Decides alone whether there is an AI opponent: IsExistAi compares only this field with
        /// NONE, whatever the others hold.
        /// </summary>
        public enumAIType aiType;
        public string judgeBT = "";
        public bool useServerAI;

        public void SetAI(enumDifficulty difficulty, string judgeBT, enumAIType aiType, bool useServerAI)
        {
            this.difficulty = difficulty;
            this.judgeBT = judgeBT;
            this.aiType = aiType;
            this.useServerAI = useServerAI;
        }

        /// <summary>
        /// Goes through SetAI, so a new setting added to its parameters has to get a reset value
        /// here as well.
        /// </summary>
        public void Clear() => SetAI(enumDifficulty.None, "", enumAIType.NONE, false);
    }
}
