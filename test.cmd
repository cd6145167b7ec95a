@echo off
rem Builds everything and runs the tests. test: the quick ones. test all: also tours and screenshots. test NAME ...: those of some projects.
rem The tests run in a random order. After set ORDER=123 they run in the order with that number.
setlocal
cd /d "%~dp0"
if not defined ORDER set ORDER=%RANDOM%
echo Order: %ORDER%
rem No test needs twenty minutes, so one that does is stopped. The output names a file with its name.
set options=-c Release --seed %ORDER% --hangdump --hangdump-timeout 20m --hangdump-type None
if "%~1"=="" dotnet test --solution Tumblix.slnx %options% & exit /b
if "%~1"=="all" dotnet test --solution Tumblix.slnx %options% --explicit on & exit /b
set failed=0
for %%p in (%*) do dotnet test --project tests/%%p %options% || set failed=1
exit /b %failed%
