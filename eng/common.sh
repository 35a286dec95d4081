# Functions that ./play and ./test share.

# needs play | needs test: checks for the .NET SDK and for native packages that a minimal Debian or Ubuntu lacks.
# Installs missing packages if it has the rights, otherwise it prints the command that installs them.
needs() {
  if ! command -v dotnet >/dev/null; then
    echo "Install the .NET SDK 10 first: https://dotnet.microsoft.com/download" >&2
    return 1
  fi
  if ! dotnet --list-sdks | grep -qE '^[1-9][0-9]+\.'; then
    echo "This .NET SDK is too old. Install version 10: https://dotnet.microsoft.com/download" >&2
    return 1
  fi
  [ "$(uname)" = Linux ] || return 0

  local libraries missing=()
  libraries=$(PATH=$PATH:/sbin:/usr/sbin ldconfig -p 2>/dev/null)
  has() { case $libraries in *"$1"*) ;; *) false ;; esac; }
  has libicuuc.so || missing+=('^libicu[0-9]+$')
  has libssl.so.3 || missing+=('^libssl3(t64)?$')
  [ -e /etc/ssl/certs/ca-certificates.crt ] || missing+=(ca-certificates)
  has libGL.so.1 || missing+=(libgl1)
  has libGLX_mesa.so || has libGLX_nvidia.so || missing+=(libgl1-mesa-dri libglx-mesa0)
  has libX11.so.6 || missing+=(libx11-6)
  has libXcursor.so.1 || missing+=(libxcursor1)
  has libXi.so.6 || missing+=(libxi6)
  has libXinerama.so.1 || missing+=(libxinerama1)
  has libXrandr.so.2 || missing+=(libxrandr2)
  if [ "$1" = play ]; then has libasound.so.2 || missing+=('^libasound2(t64)?$'); fi
  if [ "$1" = test ]; then
    command -v Xvfb >/dev/null || missing+=(xvfb)
    has libXtst.so.6 || missing+=(libxtst6)
  fi
  [ ${#missing[@]} -eq 0 ] && return 0

  local root=()
  if [ "$(id -u)" != 0 ]; then
    if sudo -n true 2>/dev/null; then root=(sudo); else root=(false); fi
  fi
  if [ "${root[0]:-}" != false ] && command -v apt-get >/dev/null; then
    echo "Installing ${missing[*]}…"
    local said
    said=$("${root[@]}" apt-get update -qq 2>&1 &&
      "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" 2>&1) && return 0
    echo "$said" | tail -5 >&2
  fi
  # The game also runs without sound.
  if [ "$1" = play ] && [ ${#missing[@]} -eq 1 ] && ! has libasound.so.2; then return 0; fi
  echo "Please install these packages first: sudo apt-get update && sudo apt-get install ${missing[*]@Q}" >&2
  return 1
}

# keep_dumps <folder>: lets programs that crash write a dump and a report there. Open a dump with `dotnet-dump analyze`, or with
# gdb for native code such as the graphics driver. Only the last three are kept.
keep_dumps() {
  mkdir -p "$1" 2>/dev/null || return 0
  find "$1" -maxdepth 1 -name 'crash-*' -printf '%T@ %p\0' | sort -zrn | tail -zn +7 | cut -zd' ' -f2- | xargs -0r rm -f || true
  export DOTNET_DbgEnableMiniDump=1 DOTNET_DbgMiniDumpType=1 DOTNET_DbgMiniDumpName="$1/crash-%p" DOTNET_EnableCrashReport=1
}

# Settings for programs that run for some seconds only: their code is compiled with less effort, and garbage is collected seldom.
briefly=(env DOTNET_TieredPGO=0 DOTNET_EnableWriteXorExecute=0 DOTNET_gcServer=0 DOTNET_gcConcurrent=0 DOTNET_GCgen0size=0x10000000)

# pack <checkout>: brings packed/ up to date.
pack() { "${briefly[@]}" dotnet "$1/src/ContentTool/bin/Release/net10.0/RuneClash.ContentTool.dll" pack --content "$1/content"; }

# build <project> [options]: prints only errors and warnings. If the variable "projects" holds the number of projects,
# it also prints the progress.
build() {
  local line said= code done=0 restore=-restore packages=$1/obj/project.assets.json
  # Restore packages only after a change of the project files.
  [ -f "$packages" ] && [ -z "$(find "$1"/../*/*.csproj "$1"/../../Directory.* -newer "$packages")" ] && restore=
  [ -z "${projects:-}" ] || [ -z "$restore" ] || echo "  looking for libraries…"
  while IFS= read -r line; do
    case $line in
      *" -> "*.dll) [ -z "${projects:-}" ] || echo "  $((done += 1)) of $projects compiled" ;;
      *"Determining projects to restore"* | *"Restored "* | *"up-to-date for restore"*) ;;
      ?*) said+=$line$'\n' ;;
    esac
  done < <(DOTNET_CLI_UI_LANGUAGE=en exec "${briefly[@]}" dotnet msbuild "$1" $restore -p:Configuration=Release -v:m -nologo "${@:2}" 2>&1)
  wait $!
  code=$?
  # A restore without changes leaves the old time on this file, and the next build would restore again.
  [ $code -ne 0 ] || [ -z "$restore" ] || [ ! -f "$packages" ] || touch "$packages"
  case $said in
    *NU1301*)
      echo "The first build fetches libraries from nuget.org, which can't be reached now. Connect this machine and start again." >&2
      ;;
    ?*) printf %s "$said" ;;
  esac
  return $code
}

# fingerprint <folder>...: prints each file with its size and time. The output changes when a file changes.
fingerprint() {
  find "$@" \( -name bin -o -name obj \) -prune -o -type f -printf '%p %s %T@\n' | sort
}
